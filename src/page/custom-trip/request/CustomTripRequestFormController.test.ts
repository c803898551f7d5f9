import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { startController } from '@/app/state/testing'
import { Application } from '@/app/user/Application'
import { navigator } from '@/navigation/Navigator'
import * as MainService from '@/service/MainService'
import { noAnswer, ok } from '@/service/model/ServiceAnswer'
import { addDays, DateUtil } from '@/util/time'
import { CustomTripRequestFormController } from './CustomTripRequestFormController'
import type { CustomTripForm } from './requestForm'

vi.mock('@/service/MainService')
const service = vi.mocked(MainService)
const toast = vi.spyOn(ToastUtil, 'showToast')

const NICKNAME = '一个名字很长很长的旅行者'
const filled: Partial<CustomTripForm> = {
  departure: [
    { id: 44, name: '广东省' },
    { id: 4401, name: '广州市' },
  ],
  destinations: [{ id: 1, name: '普吉岛' }],
  days: [2, 4].map((days) => DateUtil.formatYYMMDD(addDays(new Date(), days))),
  adults: 2,
  budget: '9000',
  tags: [3, 1],
}

async function openWith(changes: Partial<CustomTripForm>) {
  const { page } = startController(CustomTripRequestFormController, 2)
  Object.assign(page.form, filled, changes)
  await nextTick()
  return page
}

beforeEach(() => {
  vi.resetAllMocks()
  toast.mockReturnValue()
  Application.profile.setData({ user_id: 1, nickname: NICKNAME, avatar: '', phone: '13800138000' })
  const failure = noAnswer()
  service.isLogin.mockReturnValue(true)
  for (const call of [service.tagList, service.getHotArea, service.customTravelApply]) call.mockResolvedValue(failure)
})
afterEach(() => void vi.useRealTimers())

test.each<[Partial<CustomTripForm>, string]>([
  [{ departure: [], destinations: [] }, '请选择出发地'],
  [{ adults: 0 }, '请选择出行人数'],
  [{ adults: 0, children: 2 }, '最少包含一个成人'],
  [{ budget: '0' }, '请输入您的预算金额'],
  [{ contact: ' ' }, '请填写联系人'],
  [{ mobile: '12800138000' }, '请填写正确的中国大陆手机号'],
  [{ companyEmail: 'hr@example.c' }, '请填写有效的邮箱地址'],
])('%j is not sent', async (changes, complaint) => {
  await (await openWith(changes)).submit()
  expect(toast).toHaveBeenLastCalledWith(complaint)
  expect(service.customTravelApply).not.toHaveBeenCalled()
})

test('one request goes out, with what was typed cut to size and the name from the profile whole', async () => {
  vi.useFakeTimers({ toFake: ['performance'] })
  const page = await openWith({ budget: '0500元', wx: 'w'.repeat(21), companyEmail: ' hr@sea-side.cn ' })
  expect(toast).toHaveBeenCalledExactlyOnceWith('微信号最多输入20个字符')
  await page.submit()
  expect(service.customTravelApply, 'before people could see what was cut').not.toHaveBeenCalled()
  vi.advanceTimersByTime(500)
  await Promise.all([page.submit(), page.submit()])
  const sent = { type: 2, areas_id: 4401, budget: '500', tags: [3, 1], wx: 'w'.repeat(20), contact_person: NICKNAME }
  expect(service.customTravelApply).toHaveBeenCalledExactlyOnceWith(expect.objectContaining(sent))
})

test('a visitor logs in first, and finds the form as it was', async () => {
  service.isLogin.mockReturnValue(false)
  const open = vi.spyOn(navigator, 'open').mockResolvedValue(undefined)
  const page = await openWith({})
  await page.submit()
  expect(open).toHaveBeenCalledExactlyOnceWith('/login')
  expect(page.form).toMatchObject(filled)
  expect(service.customTravelApply).not.toHaveBeenCalled()
})

test('a profile that comes late fills in what is still empty', async () => {
  Application.forgetUser()
  const page = await openWith({ mobile: '13900001111' })
  Application.profile.setData({ user_id: 1, nickname: NICKNAME, avatar: '', phone: '13800138000' })
  await nextTick()
  expect(page.form).toMatchObject({ contact: NICKNAME, mobile: '13900001111' })
})

test('services that failed to load are asked for again when one is missed', async () => {
  await (await openWith({ tags: [] })).submit()
  expect(service.tagList).toHaveBeenCalledTimes(2)
})

test('where there are no services, none is asked for', async () => {
  service.tagList.mockResolvedValue(ok([]))
  await (await openWith({ tags: [] })).submit()
  expect(service.customTravelApply).toHaveBeenCalledOnce()
})
