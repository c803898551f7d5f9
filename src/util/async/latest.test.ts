import { expect, test } from 'vitest'
import { latest } from './latest'

const answer = <T>(value: T, wait: number) => new Promise<T>((resolve) => setTimeout(resolve, wait, value))

test('a slow old answer is dropped, its failure too', async () => {
  const searching = latest()
  const slow = searching(() => answer('old', 10))
  const broken = searching(() => answer(0, 5).then(() => Promise.reject(new Error('offline'))))
  expect(await searching(() => answer('new', 0))).toBe('new')
  expect(await slow).toBeUndefined()
  expect(await broken).toBeUndefined()
})
