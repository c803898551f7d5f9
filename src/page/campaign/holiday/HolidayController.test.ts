import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { startController } from '@/app/state/testing'
import type { HolidayCampaign } from '@/service/api/campaign'
import * as MainService from '@/service/MainService'
import { noAnswer, ok } from '@/service/model/ServiceAnswer'
import { HolidayController } from './HolidayController'
import { periodText, priceOf } from './holidayRules'

vi.mock('@/service/MainService')
vi.mock('@/ui/text/cleanHtml', () => ({}))

const service = vi.mocked(MainService)
const toast = vi.spyOn(ToastUtil, 'showToast').mockReturnValue()

const REFUSED = noAnswer()
const MAY = { start_time: '2030-05-01 00:00:00', end_time: '2030-05-07T12:00:00' }

async function open(campaign: HolidayCampaign | [] | null) {
  service.getHolidayActivityDetail.mockResolvedValue(ok(campaign))
  const started = startController(HolidayController)
  await vi.advanceTimersByTimeAsync(0)
  return started
}

beforeEach(() => {
  vi.clearAllMocks()
  vi.useFakeTimers({ now: new Date(2030, 4, 3) })
  service.getAdvertList.mockResolvedValue(ok([]))
  service.holidayActivityRecommend.mockResolvedValue(ok({}))
  service.receiveHolidayActivityCoupon.mockResolvedValue(ok(null))
})
afterEach(() => void vi.useRealTimers())

test.each<[HolidayCampaign | [] | null]>([[[]], [{}], [null]])(
  'a campaign that comes as %j closes',
  async (campaign) => {
    const { entry } = await open(campaign)
    expect(toast).toHaveBeenLastCalledWith('活动未上线~')
    expect(entry.isOpen).toBe(false)
  },
)

test('one refused request of the three fails the page', async () => {
  service.holidayActivityRecommend.mockResolvedValue(REFUSED)
  expect((await open(MAY)).page.content.state).toBe('error')
})

test.each<[HolidayCampaign, string, string]>([
  [MAY, '领取成功', '已领取'],
  [{ start_time: '2031-01-01' }, '领取成功', '已领取'],
  [{ ...MAY, receive: true }, '已经领取过了~', '已领取'],
  [{ ...MAY, receive: true, end_time: '2030-05-03 00:00:00' }, '不在活动时间范围内~', '非活动时间'],
])('with %j a tap says %s, and the button then reads %s', async (campaign, words, label) => {
  const { page } = await open({ ...campaign })
  void page.receiveCoupon()
  await vi.advanceTimersByTimeAsync(100)
  expect(toast).toHaveBeenLastCalledWith(words)
  expect(page.receipt.label).toBe(label)
})

test('after a refusal without words the coupons can still be had', async () => {
  service.receiveHolidayActivityCoupon.mockResolvedValue(REFUSED)
  const { page } = await open({ ...MAY })
  await page.receiveCoupon()
  expect(toast).toHaveBeenLastCalledWith('领取失败')
  expect(page.receipt.label).toBe('一键领取')
})

test('the period is told without its year, or as endless', () => {
  expect([MAY, { start_time: MAY.start_time }].map(periodText)).toEqual(['05.01 - 05.07', '永久有效'])
})

test.each([
  [{ low_price: 80, min_price: 99 }, 80],
  [{ low_price: -1, min_price: 99, markup: 10 }, 109],
  [{ markup: 10 }, null],
])('%j costs %s', (object_info, price) => {
  expect(priceOf({ object_info })).toBe(price)
})
