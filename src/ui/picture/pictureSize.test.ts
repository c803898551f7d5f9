import { expect, test } from 'vitest'
import { pictureSize } from './pictureSize'

test.each([
  ['picture/bay-600x800.jpg', { width: 600, height: 800 }],
  ['https://img.example.com/bay-1200x675.webp?v=2', { width: 1200, height: 675 }],
  ['bay-600x800y45.jpg', { width: 600, height: 800, focus: '45' }],
  ['bay-1x2-600x800.jpg', { width: 600, height: 800 }],
  ['bay-0x800.jpg', null],
  ['bay-600x800/cover.jpg', null],
  ['cover.jpg', null],
  [undefined, null],
])('the address %s tells the size %o', (address, size) => {
  expect(pictureSize(address)).toEqual(size)
})
