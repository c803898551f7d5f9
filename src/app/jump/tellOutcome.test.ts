import { beforeEach, expect, test, vi } from 'vitest'
import { currentToast, ToastUtil } from '@/app/feedback/ToastUtil'
import { ask } from '@/navigation/ask'
import { Entry } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'
import * as MainService from '@/service/MainService'
import { noAnswer, ok } from '@/service/model/BaseModel'
import { PaymentStatus } from '@/service/model/orderStage'
import type { Submission } from '@/service/model/submission'
import { pause } from '@/util/async/wait'
import { Drafts } from '../file/Drafts'
import { mainShell } from './mainShell'
import { tellOutcome } from './tellOutcome'

vi.mock('@/service/MainService')
vi.mock('@/navigation/ask')
vi.mock('../file/Drafts')
const toast = vi.spyOn(ToastUtil, 'showToast').mockReturnValue()
const follow = vi.spyOn(navigator, 'follow').mockResolvedValue(undefined)

const ORDER: Submission = { name: '订单', way: ['/reserve/orderList'], order: 'new' }

beforeEach(() => {
  vi.clearAllMocks()
  navigator.entries.value = [new Entry(navigator, 'page', undefined, { name: '/main' })]
})

test.each([
  [ok({ status: PaymentStatus.open }), '上次的订单已经提交，等待支付', ['/reserve/orderList', 1]],
  [ok({ status: PaymentStatus.paid }), '上次的订单已经支付', ['/reserve/orderList']],
  [ok({ status: PaymentStatus.cancelled }), '上次的订单已经取消', ['/reserve/orderList']],
  [noAnswer(), '上次的订单已经提交', ['/reserve/orderList']],
])('an order that was lost is told as it stands: %j', async (standing, content, way) => {
  vi.mocked(MainService.rechargeStatus).mockResolvedValue(standing)
  vi.mocked(ask).mockResolvedValue('confirm')
  const closeForm = vi.fn()
  await tellOutcome(ORDER, ok({ order_id: 'P1' }), closeForm)
  expect(MainService.rechargeStatus).toHaveBeenCalledWith({ order_id: 'P1' })
  expect(ask).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ content }))
  expect([follow.mock.calls, closeForm.mock.calls.length]).toEqual([[[way]], 1])
})

test.each([
  [null, '上次的订单没有成功，请再试一次'],
  [{ code: null, message: '已售罄', data: null }, '上次的订单没有成功，已售罄'],
])('what came to nothing is no success: %j', async (outcome, words) => {
  await tellOutcome(ORDER, outcome)
  expect([toast.mock.calls, vi.mocked(ask).mock.calls]).toEqual([[[words]], []])
})

test('nobody hears of an order who logs in while its standing is asked for', async () => {
  const person = vi.mocked(MainService.personHere).mockReturnValue(1)
  vi.mocked(MainService.rechargeStatus).mockImplementation(async () => {
    person.mockReturnValue(2)
    return noAnswer()
  })
  await tellOutcome(ORDER, ok({ order_id: 'P1' }))
  expect(ask).not.toHaveBeenCalled()
})

test('the page of a friend’s link does not cover the question, but opens first', async () => {
  mainShell.sharedCode = 'MS0xMg=='
  const telling = tellOutcome(ORDER, ok({ order_id: 'P1' }))
  await pause(10)
  expect(ask).not.toHaveBeenCalled()
  navigator.entries.value = [
    ...navigator.entries.value,
    new Entry(navigator, 'page', undefined, { name: '/packageInfo' }),
  ]
  mainShell.sharedCode = ''
  await telling
  expect(ask).toHaveBeenCalledOnce()
})

test('the words of a page that has gone are not said beside these', async () => {
  vi.mocked(ask).mockResolvedValue('cancel')
  const telling = tellOutcome({ name: '售后申请', way: ['/reserve/orderList'] }, ok(null))
  currentToast.value = { text: '提交成功', align: 'bottom' }
  await telling
  expect([vi.mocked(ask).mock.calls.length, currentToast.value]).toEqual([1, null])
})

test('a post that has arrived takes its draft along, and no other', async () => {
  vi.mocked(Drafts.removeSent).mockResolvedValue(undefined)
  for (const outcome of [null, ok(null)] as const) await tellOutcome({ name: '作品', draft: 3 }, outcome)
  await vi.waitFor(() => expect(Drafts.removeSent).toHaveBeenCalledExactlyOnceWith(3))
})
