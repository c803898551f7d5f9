import { expect, test } from 'vitest'
import { NOT_QUOTED } from '@/util/money'
import { offeredDay } from './renewDay'

const days = [
  { date: '2027-01-02', price: NOT_QUOTED },
  { date: '2027-01-03', price: 420 },
  { date: '2027-01-05', price: 399 },
]

test.each([
  ['2027-01-05', '2027-01-05'],
  ['2027-01-02', '2027-01-02'],
  ['2027-01-01', '2027-01-03'],
  ['2027-01-06', undefined],
])('%s becomes %s', (chosen, offered) => {
  expect(offeredDay(days, chosen)?.date).toBe(offered)
})
