import { expect, test } from 'vitest'
import { afterTap, bookableDays } from './dayRange'

test.each([
  ['an earlier second day comes first', '53', 2, false, '35'],
  ['a third tap begins anew', '357', 2, false, '7'],
  ['the same day twice is no range', '55', 2, false, '5'],
  ['unless that is allowed', '55', 2, true, '55'],
  ['a single day is replaced', '35', 1, false, '5'],
])('%s', (_, taps, count, allowsSameDay, chosen) => {
  const days = [...taps].reduce<string[]>((days, day) => afterTap(days, day, count, allowsSameDay), [])
  expect(days.join('')).toBe(chosen)
})

test('days can be chosen from tomorrow or today to the 365th, at any time of day', () => {
  for (const hour of [0, 23]) {
    expect(bookableDays(new Date(2027, 2, 15, hour))).toEqual({ first: '2027-03-16', last: '2028-03-14' })
    expect(bookableDays(new Date(2027, 2, 15, hour), true).first).toBe('2027-03-15')
  }
})
