import { expect, test } from 'vitest'
import { addAmounts, addMarkup, formatAmount, formatDecimal, formatFixed, formatPrice, multiplyAmount } from './money'

test.each([
  [2099.2999999999997, '￥2099.3'],
  ['1999.00', '￥1999'],
  [0, '￥0'],
  ['0.00', '￥0'],
  [-1, '暂无报价'],
  ['-1', '暂无报价'],
  [null, '暂无报价'],
  ['', '暂无报价'],
  ['面议', '暂无报价'],
  ['99.00-199.00', '￥99.00-199.00'],
])('a price of %j reads %s', (price, text) => {
  expect(formatPrice(price)).toBe(text)
})

test('sums are made in cents', () => {
  expect(addAmounts(0.1, 0.2)).toBe(0.3)
  expect(addAmounts('1999.1', 100.2, null, -0.3)).toBe(2099)
  expect(addAmounts(100, -1)).toBe(99)
  expect(addAmounts(1.005)).toBe(1.01)
  expect(multiplyAmount('19.99', 3)).toBe(59.97)
  expect(multiplyAmount(1.1, 0.35)).toBe(0.39)
  expect(formatAmount(addAmounts(-0.1, 0.1))).toBe('0')
})

test('a markup makes no price out of none', () => {
  expect(formatPrice(addMarkup(-1, 100))).toBe('暂无报价')
  expect(formatPrice(addMarkup(1999, null))).toBe('￥1999')
})

test.each([
  [400, '400.00', '400.0'],
  ['59.90', '59.90', '59.9'],
  [1.005, '1.01', '1.01'],
  [-1, '-1.00', '-1.0'],
  [-0.001, '0.00', '0.0'],
  [null, '0.00', '0.0'],
])('an amount of %j is written %s or %s', (amount, fixed, decimal) => {
  expect([formatFixed(amount), formatDecimal(amount)]).toEqual([fixed, decimal])
})
