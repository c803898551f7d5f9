import { expect, test } from 'vitest'
import { productCover, productPrice, productTitle } from './chatProduct'

test.each([
  [{ orderType: 1, price: -1, price_info: { price: 200 }, min_price: 5, markup: 20 }, 220],
  [{ orderType: 1, price_info: { price: -1 }, min_price: 5 }, -1],
  [{ orderType: 4, price_info: { price: 200 }, min_price: 5, markup: '0.1' }, 5.1],
  [{ price: '99.90', markup: 10 }, 109.9],
  [{ price: -1, markup: 20 }, -1],
])('%j costs %d', (product, price) => {
  expect(productPrice(product)).toBe(price)
})

test.each([
  [{ orderType: 3, title: '', name: '接机', thumbnails: { w82_h82: { url: 'car' } } }, '接机', 'car'],
  [{ orderType: 1, name: '不是标题', thumbnails: [], covers: ['first'] }, '', 'first'],
  [{ orderType: 1, title: '跳岛', thumbnails: [{ url: 'small' }], covers: ['first'] }, '跳岛', 'small'],
  [{ orderType: 4, thumbnails: null }, '', ''],
])('%j is called %j and shows %j', (product, title, cover) => {
  expect([productTitle(product), productCover(product)]).toEqual([title, cover])
})
