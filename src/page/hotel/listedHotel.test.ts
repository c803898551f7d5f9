import { expect, test } from 'vitest'
import { starsOf, whereabouts } from './listedHotel'

test.each([
  [850.6, '锦里', '距您直线距离约850米 · 锦里'],
  [1000, '锦里', '距您直线距离约1000米 · 锦里'],
  [1001, '锦里', '距您直线距离约1.0公里 · 锦里'],
  [12345, undefined, '距您直线距离约12.3公里'],
  [0, '锦里', '锦里'],
])('%d metres from %s', (distance, address_cn, text) => {
  expect(whereabouts({ distance, address_cn })).toBe(text)
})

test('only a whole number is a rating', () => {
  expect([4, '4', 4.5, undefined].map((star_rating) => starsOf({ star_rating }))).toEqual([4, 0, 0, 0])
})
