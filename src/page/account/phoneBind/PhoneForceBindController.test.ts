import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { navigator } from '@/navigation/Navigator'
import { startController } from '@/navigation/testing'
import * as MainService from '@/service/MainService'
import { PhoneForceBindController } from './PhoneForceBindController'

vi.mock('@/service/MainService')

const end = vi.spyOn(navigator, 'end').mockReturnValue()

beforeEach(() => {
  vi.useFakeTimers()
  vi.mocked(MainService.isLogin).mockReturnValue(true)
})
afterEach(() => {
  vi.useRealTimers()
  vi.clearAllMocks()
})

test.each([
  [1000, 1],
  [1001, 0],
])('two presses of the back key %i ms apart end the app %i times', async (pause, times) => {
  const { entry } = startController(PhoneForceBindController)
  expect(await entry.goBack()).toBe(false)
  vi.advanceTimersByTime(pause)
  await entry.goBack()
  expect(end).toHaveBeenCalledTimes(times)
})

test('somebody who is logged out is not held on the page', async () => {
  vi.mocked(MainService.isLogin).mockReturnValue(false)
  expect(await startController(PhoneForceBindController).entry.goBack()).toBe(true)
  expect(end).not.toHaveBeenCalled()
})
