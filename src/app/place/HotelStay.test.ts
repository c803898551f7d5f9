import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { HotelStay } from './HotelStay'

beforeEach(() => void vi.useFakeTimers({ now: new Date(2026, 4, 7, 20) }))
afterEach(() => void vi.useRealTimers())

function nextDay(stay: HotelStay) {
  vi.setSystemTime(new Date(2026, 4, 8, 9))
  stay.passDay()
  return [stay.days.in_date, stay.hasPassed]
}

test('tonight gives way to the coming night, unless somebody chose it', () => {
  expect(nextDay(new HotelStay())).toEqual(['2026-05-08', false])

  vi.setSystemTime(new Date(2026, 4, 7, 20))
  const chosen = new HotelStay()
  chosen.choose('2026-05-07', '2026-05-09')
  expect(nextDay(chosen)).toEqual(['2026-05-07', true])
})

test('tonight stays under an open form, and moves on once that has closed', () => {
  const stay = new HotelStay()
  stay.setBeingBooked(true)
  expect(nextDay(stay)).toEqual(['2026-05-07', true])
  stay.setBeingBooked(false)
  expect([stay.days.in_date, stay.hasPassed]).toEqual(['2026-05-08', false])
})
