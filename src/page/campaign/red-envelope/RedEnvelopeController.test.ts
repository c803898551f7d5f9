import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { startController } from '@/app/state/testing'
import { AppTime } from '@/app/time/AppTime'
import { shareContent } from '@/component/share/shareContent'
import type { RedEnvelope } from '@/service/api/promotion'
import * as MainService from '@/service/MainService'
import { ok } from '@/service/model/ServiceAnswer'
import { RedEnvelopeController } from './RedEnvelopeController'

vi.mock('@/service/MainService')
vi.mock('@/ui/text/cleanHtml', () => ({}))
vi.mock('@/platform/phone/lifeCycle', () => ({ onForeground: () => () => {} }))
vi.mock('@/component/share/shareContent', () => ({ shareContent: vi.fn() }))

async function open(data: RedEnvelope) {
  vi.mocked(MainService.redInfo).mockResolvedValue(ok(data))
  const { page } = startController(RedEnvelopeController, 1)
  await vi.advanceTimersByTimeAsync(0)
  return page
}

beforeEach(() => {
  // The phone's clock is a year ahead of the server's.
  vi.useFakeTimers({ now: new Date(2031, 4, 1) })
  AppTime.serverNow = new Date(2030, 4, 1).getTime() / 1000
})
afterEach(() => void vi.useRealTimers())

test('it begins and ends by the clock of the server, while the page is open', async () => {
  const { clock } = await open({ start_time: '2030-05-01 00:00:05', end_time: '2030-05-01 00:01:00' })
  expect(clock).toMatchObject({ phase: 'coming', left: 5 })
  await vi.advanceTimersByTimeAsync(5000)
  expect(clock).toMatchObject({ phase: 'running', left: 55 })
  await vi.advanceTimersByTimeAsync(55_000)
  expect(clock).toMatchObject({ phase: 'over', left: 0 })
})

test('without times it has ended', async () => {
  expect((await open({})).clock.phase).toBe('over')
})

test('what is shared never goes beyond the targets', async () => {
  vi.mocked(MainService.isLogin).mockReturnValue(true)
  const page = await open({ threshold: '100.50', user_complete_count: 250, target: '10', complete_count: 'x' })
  page.toShare()
  expect(vi.mocked(shareContent).mock.lastCall?.[0]).toMatchObject({
    id: -1,
    ownCount: 100.5,
    threshold: 100.5,
    completeCount: 0,
    target: 10,
  })
})
