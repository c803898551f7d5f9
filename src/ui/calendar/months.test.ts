import { expect, test } from 'vitest'
import { daysOf, monthsBetween } from './months'

test.each([
  ['2024-05-20', '2024-07-03', ['2024-05', '2024-06', '2024-07']],
  ['2024-12-31', '2025-02-01', ['2024-12', '2025-01', '2025-02']],
  ['2024-05-20', '2024-05-20', ['2024-05']],
  ['2024-07-01', '2024-05-01', []],
  [undefined, undefined, []],
])('the months from %s to %s', (first, last, months) => {
  expect(monthsBetween(first, last)).toEqual(months)
})

test.each([
  ['2024-09', 0, '2024-09-30'],
  ['2024-06', 6, '2024-06-30'],
  ['2024-02', 4, '2024-02-29'],
])('%s begins in column %i and ends with %s', (month, weekday, last) => {
  expect(daysOf(month)[0]).toEqual({ date: `${month}-01`, day: 1, weekday })
  expect(daysOf(month).at(-1)?.date).toBe(last)
})
