import { expect, test } from 'vitest'
import { sizeText } from './CacheUtils'

test.each([
  [0, '0.00B'],
  [1024, '1024.00B'],
  [1025, '1.00K'],
  [1536, '1.50K'],
  [2048 * 1024 ** 3, '2048.00G'],
])('%d bytes are %s', (bytes, text) => {
  expect(sizeText(bytes)).toBe(text)
})
