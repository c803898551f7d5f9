import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { AppTime } from './AppTime'
import { Countdown } from './Countdown'

let page: EventTarget & { visibilityState: string }

beforeEach(() => {
  vi.useFakeTimers()
  page = Object.assign(new EventTarget(), { visibilityState: 'visible' })
  vi.stubGlobal('document', page)
  AppTime.serverNow = 1_700_000_000
})

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('follows the server clock and tells the end once', () => {
  const end = AppTime.milliServerNow + 3000
  const ticks: number[] = []
  const onEnd = vi.fn()
  const countdown = new Countdown({ until: () => end, onTick: (left) => ticks.push(left), onEnd })
  countdown.start()
  vi.advanceTimersByTime(10_000)
  expect(ticks).toEqual([3, 2, 1, 0])
  countdown.start()
  expect(onEnd).toHaveBeenCalledTimes(1)
})

test('reads the clock when the app comes back, and stops', () => {
  const end = AppTime.milliServerNow + 60_000
  const onEnd = vi.fn()
  const countdown = new Countdown({ until: () => end, onEnd })
  countdown.start()
  // The phone slept: time went on, the timers didn't.
  vi.setSystemTime(Date.now() + 45_000)
  page.dispatchEvent(new Event('visibilitychange'))
  expect(countdown.left).toBe(15)
  countdown.stop()
  vi.advanceTimersByTime(60_000)
  page.dispatchEvent(new Event('visibilitychange'))
  expect([countdown.left, onEnd.mock.calls.length, vi.getTimerCount()]).toEqual([15, 0, 0])
})
