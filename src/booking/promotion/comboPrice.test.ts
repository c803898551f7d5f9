import { expect, test } from 'vitest'
import { rideTotal, tourTotal } from './comboPrice'

test.each([
  [100, 3, { index: 2, discount: 80 }, 280],
  [50, 4, { index: 0, discount: 80 }, 200],
  [199, 1, { index: 1, discount: 80 }, 159.2],
  [100, 2, { index: 2 }, 110],
  // Each discounted unit is 65.025.
  [76.5, 2, { index: 2, discount: 85 }, 141.53],
  [76.5, 4, { index: 2, discount: 85 }, 283.05],
])('rides at %d, %d of them, on %o cost %d', (price, count, terms, total) => {
  expect(rideTotal({ price, count }, terms)).toBe(total)
})

test.each([
  [1, 1, { index: 2, discount: 80 }, 150],
  [2, 2, { index: 2, discount: 80 }, 270],
  [4, 0, { index: 3, discount: 80 }, 380],
  [2, 0, { index: 2, discount: 0 }, 200],
  [2, 1, { index: 1, discount: 80 }, 220],
  [0, 0, { index: 1, discount: 80 }, 0],
])('%d adults at 100 and %d children at 50 on %o pay %d', (adults, children, terms, total) => {
  expect(tourTotal({ price: 100, count: adults }, { price: 50, count: children }, terms)).toBe(total)
})
