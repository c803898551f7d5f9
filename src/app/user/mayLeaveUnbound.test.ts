import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { navigator } from '@/navigation/Navigator'
import * as MainService from '@/service/MainService'
import { mayLeaveUnbound } from './mayLeaveUnbound'

vi.mock('@/service/MainService')

const end = vi.spyOn(navigator, 'end').mockReturnValue()

beforeEach(() => {
  vi.useFakeTimers()
  vi.mocked(MainService.isLogin).mockReturnValue(true)
})
afterEach(() => {
  vi.advanceTimersByTime(10_000)
  vi.clearAllMocks()
})

test.each([
  [1000, 1],
  [1001, 0],
])('two presses of the back key %i ms apart end the app %i times', (pause, times) => {
  expect(mayLeaveUnbound()).toBe(false)
  vi.advanceTimersByTime(pause)
  mayLeaveUnbound()
  expect(end).toHaveBeenCalledTimes(times)
})

test('somebody who is logged out is not held', () => {
  vi.mocked(MainService.isLogin).mockReturnValue(false)
  expect(mayLeaveUnbound()).toBe(true)
  expect(end).not.toHaveBeenCalled()
})
