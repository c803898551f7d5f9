import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { AppTime } from './AppTime'
import { CollectingTime } from './CollectingTime'

const MINUTE = 60_000
const HOUR = 60 * MINUTE

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2024, 4, 1, 12) })
  vi.stubGlobal('document', new EventTarget())
  // The phone's clock is an hour slow.
  AppTime.serverNow = new Date(2024, 4, 1, 13).getTime() / 1000
})

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

function open(total_end_time: string | null, total_end_time_type = 1) {
  return new CollectingTime({ total_end_time, total_end_time_type })
}

test.each([
  ['2024-05-04 14:00:00', 1, '剩余3天'],
  ['2024-05-02 19:00:00', 1, '剩余1天'],
  ['2024-05-01 14:30:00', 1, '剩余1:30:00'],
  ['2024-05-01 13:07:09', 1, '剩余0:07:09'],
  ['2024-05-01 12:59:00', 1, '已过期'],
  ['2024-05-01 12:59:00', 2, '永久可领取'],
  [null, 1, '永久可领取'],
])('until %s (type %i): %s', (end, type, text) => {
  expect(open(end, type).text).toBe(text)
})

test('the last day is counted down to its end', () => {
  const time = open('2024-05-02 13:00:01')
  expect(time.text).toBe('剩余1天')
  vi.advanceTimersByTime(2000)
  expect(time.text).toBe('剩余23:59:59')
  // The phone slept meanwhile.
  vi.setSystemTime(Date.now() + 24 * HOUR - MINUTE)
  vi.advanceTimersByTime(1000)
  expect(time.text).toBe('剩余0:00:58')
  vi.advanceTimersByTime(MINUTE)
  expect(time.text).toBe('已过领取时间')
})
