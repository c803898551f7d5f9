import { expect, test } from 'vitest'
import { pricedMonths } from './pricedMonths'

test('the months begin with the earliest day, wherever it stands, and of two for one day the first counts', () => {
  const [late, early, added] = [
    { date: '2027-02-01', price: 3 },
    { date: '2026-12-31', price: 1 },
    { date: '2026-12-31', price: 2 },
  ]
  const { months, entries } = pricedMonths([late, early, added])
  expect([months, entries.get('2026-12-31')]).toEqual([['2026-12', '2027-01', '2027-02'], early])
})
