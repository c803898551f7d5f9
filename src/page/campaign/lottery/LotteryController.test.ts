import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { startController } from '@/app/state/testing'
import { navigator } from '@/navigation/Navigator'
import type { Lottery } from '@/service/api/campaign'
import { session } from '@/service/connection/session'
import * as MainService from '@/service/MainService'
import { noAnswer, ok } from '@/service/model/ServiceAnswer'
import { LotteryController } from './LotteryController'

vi.mock('@/service/MainService')
vi.mock('@/platform/phone/lifeCycle', () => ({ onForeground: () => () => {} }))
vi.mock('@/app/file/fetchPicture', () => ({ fetchPicture: async () => false }))

const service = vi.mocked(MainService)
const toast = vi.spyOn(ToastUtil, 'showToast').mockReturnValue()
const dialog = vi.spyOn(navigator, 'dialog').mockResolvedValue(undefined)

const seconds = (count: number) => vi.advanceTimersByTimeAsync(count * 1000)
const shown = () => dialog.mock.calls.map(([, props]) => props)

const LOTTERY: Lottery = {
  number: '2',
  activity_start_time: '2030-05-01 00:00:00',
  activity_end_time: '2030-05-20 00:00:00',
  prize: [{ details_id: 7 }, { details_id: 8 }, { details_id: 9 }],
}

let close = () => {}

async function open(changes: Lottery = {}) {
  service.activityInfo.mockImplementation(async () => ok({ ...LOTTERY, ...changes }))
  const { page, entry } = startController(LotteryController, 1)
  close = () => entry.close()
  await seconds(0)
  return page
}

beforeEach(() => {
  vi.clearAllMocks()
  vi.useFakeTimers({ now: new Date(2030, 4, 10) })
  service.isLogin.mockReturnValue(true)
  service.getSignConfig.mockResolvedValue(ok({ data: [] }))
  service.lotteryProgram.mockResolvedValue(ok({ identification: 55, number: 1 }))
  service.lotteryResult.mockResolvedValue(ok({ info: [] }))
})

afterEach(() => {
  close()
  vi.useRealTimers()
})

test('a draw is spent once, waits for its result also on a dead connection, and ends in the dialog of its prize', async () => {
  const page = await open()
  service.lotteryResult.mockResolvedValue(noAnswer())
  void page.draw()
  void page.draw()
  await seconds(20)
  expect(toast).toHaveBeenLastCalledWith('等一下再试')
  expect([page.wheel.state, page.drawsLeft]).toEqual(['spinning', 1])
  service.lotteryResult.mockResolvedValue(ok({ info: { id: 9 } }))
  await seconds(2)
  expect(Math.floor((6 - page.wheel.turns) * 8)).toBe(2)
  expect(shown()).toMatchObject([{ prize: { details_id: 9 } }])
  expect(service.lotteryProgram).toHaveBeenCalledOnce()
})

test('ten polls without a prize of the wheel end the draw', async () => {
  const page = await open()
  service.lotteryResult.mockResolvedValue(ok({ info: { id: 404 } }))
  void page.draw()
  await seconds(15)
  expect(service.lotteryResult).toHaveBeenCalledTimes(10)
  expect(toast).toHaveBeenLastCalledWith('请求失败')
  expect(page.wheel).toMatchObject({ state: 'resting', turns: 0 })
})

test('a refused draw frees the wheel and costs nothing', async () => {
  const page = await open()
  service.lotteryProgram.mockResolvedValue(noAnswer())
  await page.draw()
  expect(toast).toHaveBeenLastCalledWith('抽奖失败')
  expect([page.wheel.isTurning, page.drawsLeft]).toEqual([false, 2])
})

test('a draw ends silently with its page', async () => {
  void (await open()).draw()
  await seconds(1)
  close()
  await seconds(15)
  expect(service.lotteryResult).toHaveBeenCalledOnce()
  expect(toast).not.toHaveBeenCalled()
})

test.each<[Lottery, string, string]>([
  [{ activity_start_time: '2030-05-11 06:00:00' }, '距离活动开始还有 2 天', '活动未开始'],
  [{ activity_end_time: '2030-05-09 00:00:00' }, '活动已结束', '活动已结束'],
  [{ activity_end_time: '2030-05-10 05:03:09', number: 'x' }, '距离活动结束还有 5:03:09', '无抽奖次数了'],
])('%j reads %s, and the wheel answers %s', async (changes, line, refusal) => {
  const page = await open(changes)
  void page.draw()
  await seconds(0.1)
  expect(page.timeText).toBe(line)
  expect(toast).toHaveBeenLastCalledWith(refusal)
  expect(service.lotteryProgram).not.toHaveBeenCalled()
})

test('a lottery that the staff has begun earlier takes the tap', async () => {
  const page = await open({ activity_start_time: '2030-05-11 06:00:00' })
  service.activityInfo.mockResolvedValue(ok(LOTTERY))
  void page.draw()
  await seconds(0.1)
  expect(toast).not.toHaveBeenCalled()
  expect(service.lotteryProgram).toHaveBeenCalledOnce()
  expect(page.timeText).toBe('距离活动结束还有 11 天')
})

test('it loads again at its start and at its end, and says so only while it is closed', async () => {
  const page = await open({ activity_start_time: '2030-05-10 00:00:05', activity_end_time: '2030-05-10 00:01:00' })
  await seconds(6)
  expect(page.timeText).toBe('距离活动结束还有 0:00:54')
  await seconds(120)
  expect(service.activityInfo).toHaveBeenCalledTimes(3)
  expect(shown()).toMatchObject([{ phase: 'coming' }, { phase: 'over' }])
})

test('who logs in gets their own draws', async () => {
  const page = await open({ number: 0 })
  service.activityInfo.mockResolvedValue(ok(LOTTERY))
  session.token = 'of the user'
  await seconds(1)
  expect(page.drawsLeft).toBe(2)
})

test('without tabs no products are asked for, and a list in place of the campaign is a failure', async () => {
  const page = await open()
  expect(service.activityPackageList).not.toHaveBeenCalled()
  service.activityInfo.mockResolvedValue(ok([]))
  await page.load()
  expect(page.campaign.state).toBe('error')
})
