import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Wheel } from './Wheel'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

/** Where the pointer stands: how many sectors from the picture's top, clockwise. */
const pointedAt = ({ turns }: Wheel) => (Math.ceil(turns) - turns) * 8

test.each([
  [0, 0.5],
  [5, 5.5],
  [-1, 7.5],
])('sent to sector %d it rests at %d, after one second', async (sector, place) => {
  const wheel = new Wheel({ turnsPerSecond: 2, easing: 'ease-out' })
  wheel.spin()
  void wheel.stopAt(sector)
  await vi.advanceTimersByTimeAsync(999)
  expect(wheel.isTurning).toBe(true)
  await vi.advanceTimersByTimeAsync(1)
  expect(wheel.isTurning).toBe(false)
  expect(pointedAt(wheel)).toBeCloseTo(place)
})

test.each([0.001, 0.999])('a wheel that scatters stays within its sector (chance %d)', (chance) => {
  vi.spyOn(Math, 'random').mockReturnValue(chance)
  const wheel = new Wheel({ turnsPerSecond: 6, easing: 'ease', scatters: true })
  void wheel.stopAt(3)
  expect(Math.floor(pointedAt(wheel))).toBe(3)
})
