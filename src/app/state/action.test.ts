import { expect, test } from 'vitest'
import { action } from './action'

test('a second call while the first runs does nothing, and a failure frees it again', async () => {
  const pay = action((outcome: Promise<string>) => outcome)
  const failing = pay(Promise.reject(new Error('offline')))
  const second = pay(Promise.resolve('second'))
  expect(pay.isRunning).toBe(true)
  await expect(failing).rejects.toThrow('offline')
  expect([await second, pay.isRunning]).toEqual([undefined, false])
  expect(await pay(Promise.resolve('third'))).toBe('third')
})
