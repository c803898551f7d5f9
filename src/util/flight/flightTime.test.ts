import { expect, test } from 'vitest'
import { flightClock, flightDate, formatDuration, minutesBetween } from './flightTime'

test.each([
  ['202305011830', '2023-05-01(周一)', '18:30'],
  [undefined, '2000-01-01(周六)', '00:00'],
  ['2023050118', '2000-01-01(周六)', '00:00'],
  ['202302311830', '2000-01-01(周六)', '00:00'],
])('%s reads %s %s', (time, date, clock) => {
  expect([flightDate(time), flightClock(time)]).toEqual([date, clock])
})

test('a span runs over midnight', () => {
  expect(minutesBetween('202412312330', '202501010115')).toBe(105)
})

test.each([
  [125, '2h5m'],
  [0, '0h0m'],
  [-90, '-1h30m'],
  [-30, '0h30m'],
])('%i minutes read %s', (minutes, text) => {
  expect(formatDuration(minutes)).toBe(text)
})
