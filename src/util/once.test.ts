import { expect, test } from 'vitest'
import { latest } from './latest'
import { once } from './once'

const answer = <T>(value: T, wait: number) => new Promise<T>((resolve) => setTimeout(resolve, wait, value))

test('once: a second call while the first runs does nothing, also not when the first fails', async () => {
  const paying = once()
  const failing = paying(() => answer(0, 1).then(() => Promise.reject(new Error('offline'))))
  expect(await paying(() => answer('second', 0))).toBeUndefined()
  await expect(failing).rejects.toThrow('offline')
  expect(await paying(() => answer('third', 0))).toBe('third')
})

test('latest: a slow old answer is dropped, its failure too', async () => {
  const searching = latest()
  const slow = searching(() => answer('old', 10))
  const broken = searching(() => answer(0, 5).then(() => Promise.reject(new Error('offline'))))
  expect(await searching(() => answer('new', 0))).toBe('new')
  expect(await slow).toBeUndefined()
  expect(await broken).toBeUndefined()
})
