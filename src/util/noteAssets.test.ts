import { expect, test } from 'vitest'
import { coverOf, readAssets } from './noteAssets'

test.each([undefined, '', '{"img":', 'null', '[]', '{"img":"a.jpg","video":3,"cover":[null]}'])(
  '%s holds no media',
  (json) => {
    expect(readAssets(json)).toEqual({ img: [], video: '', cover: [] })
  },
)

test('the cover is the first one that ends like a picture', () => {
  expect(coverOf('{"cover":["a.mp4","b.JPG","c.webp"]}')).toBe('c.webp')
})
