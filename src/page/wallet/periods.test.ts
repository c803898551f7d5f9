import { expect, test } from 'vitest'
import { periods, windowOf } from './periods'

test('the four periods on 15 March', () => {
  expect(periods.map((period) => Object.values(windowOf(period, new Date(2026, 2, 15, 10))))).toEqual([
    ['2026-03-15 00:00:00', '2026-03-15 23:59:59'],
    ['2026-03-14 00:00:00', '2026-03-14 23:59:59'],
    ['2026-03-09 00:00:00', '2026-03-15 23:59:59'],
    ['2026-02-13 00:00:00', '2026-03-15 23:59:59'],
  ])
})
