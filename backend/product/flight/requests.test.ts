import { afterEach, expect, test, vi } from 'vitest'
import type { OrderPassenger } from '../../../src/service/api/flight.ts'
import type { Notice } from '../../../src/service/api/message.ts'
import { compactDay } from '../../../src/util/flight/flightTime.ts'
import { addDays } from '../../../src/util/time.ts'
import { MINUTE } from '../../base/time.ts'
import { server } from '../../server.ts'
import { logIn, operate } from '../../testing.ts'
import { reasons } from './ticketing.ts'

const owner = await logIn()

/** Seeded orders whose tickets are issued. */
const [TWO_TICKETS, ONE_TICKET, ONE_WAY] = ['8800215001', '8800215008', '8800215009']

const detail = async (order: string, more = '') =>
  (await owner.get(`/flight/order/detail?order_number=${order}&refund=1&rebook=1${more}`)).data

const request = { phone: '13800138000', assets: '[]', passenger: [0] }

const refund = (order_id: string, more = {}, app = owner) =>
  app.post('/flight/order/refund', {
    ...request,
    order_id,
    refund: reasons.refund[0],
    caption: '有事',
    segments: [0],
    ...more,
  })

async function rebook(order_id: string, type: number, fromCity: string, toCity: string, more = {}, leavesIn = 30) {
  const search = {
    fromCity,
    toCity,
    fromDate: compactDay(addDays(new Date(), leavesIn)),
    retDate: compactDay(addDays(new Date(), leavesIn + 5)),
    tripType: type === 3 ? 2 : 1,
    adultNumber: 1,
    childNumber: 1,
  }
  const { mark, result } = (await owner.post('/flight/hunt', search)).data
  const body = {
    ...request,
    order_id,
    type,
    mark,
    data_str: (result[0].retSegments[0] ?? result[0]).data,
    reason: reasons.rebooking[0],
    instructions: '有事',
    ...more,
  }
  return owner.post('/flight/order/rebook', body)
}

afterEach(() => vi.useRealTimers())

test('requests that fit neither the order nor its owner are refused', async () => {
  const answers = [
    await refund(ONE_WAY, {}, await logIn('13800138001')),
    await refund(ONE_WAY, { passenger: [3] }),
    await refund('8800215003'),
    await rebook(ONE_TICKET, 1, 'SHA', 'OSA'),
    await rebook(TWO_TICKETS, 2, 'SHA', 'HKT'),
    await rebook(TWO_TICKETS, 1, 'SHA', 'HKT', {}, 60),
    await rebook(TWO_TICKETS, 2, 'HKT', 'SHA', {}, 1),
    await rebook(ONE_WAY, 1, 'CTU', 'SYX', { passenger: [2] }),
  ]
  expect(answers.map(({ message }) => message)).toEqual([
    '订单不存在',
    '请选择乘机人',
    '当前订单无法退改',
    '往返在同一张机票上，须一起改签',
    '新航班与改签的行程不符',
    '返程须在去程到达之后',
    '返程须在去程到达之后',
    '请至少选择一个成人',
  ])
})

test('each ticket is given back once, for no more than was paid, while the others stay valid', async () => {
  const { search } = await detail(ONE_WAY)
  await refund(ONE_WAY)
  expect((await refund(ONE_WAY)).message).toBe('当前订单无法退改')
  await operate('机票', ONE_WAY, '同意退票')
  expect((await owner.post('/flight/refund/cancel', { order_number: ONE_WAY })).code).not.toBe(20000)
  expect((await operate('机票', ONE_WAY, '完成退款', '999999')).status).toBe(409)
  await operate('机票', ONE_WAY, '完成退款', '300.5')
  const { info } = await detail(ONE_WAY)
  expect(info).toMatchObject({ status: 9, recharge_order_refund_status: 0, refund_price: '300.50' })
  expect((await refund(ONE_WAY)).message).toBe('所选乘机人没有所选航段的有效机票')
  expect((await rebook(ONE_WAY, 1, search.fromCity, search.toCity, { passenger: [0] })).message).toBe(
    '所选的机票已经退票或改签',
  )

  const withChild = { passenger: [1, 2] }
  for (const answer of [
    await rebook(ONE_WAY, 1, search.fromCity, search.toCity, { passenger: [1] }),
    await refund(ONE_WAY, { passenger: [1] }),
  ])
    expect(answer.message).toBe('儿童须由成人陪同，请一起办理')
  await rebook(ONE_WAY, 1, search.fromCity, search.toCity, withChild)
  await owner.get(`/flight/rebook/cancel?order_number=${ONE_WAY}`)
  expect((await detail(ONE_WAY)).info.status).toBe(9)
  await rebook(ONE_WAY, 1, search.fromCity, search.toCity, withChild)
  await operate('机票', ONE_WAY, '拒绝改签')
  await rebook(ONE_WAY, 1, search.fromCity, search.toCity, withChild)
  await operate('机票', ONE_WAY, '同意改签', '0', '0')
  await operate('机票', ONE_WAY, '改签出票')
  const rebooked = await detail(ONE_WAY)
  const flights = rebooked.info.passengers.map((one: OrderPassenger) => one.flights)
  const [, ...added] = rebooked.flights.map((_: unknown, place: number) => place)
  expect(flights).toEqual([[], added, added])

  await refund(ONE_WAY, { ...withChild, segments: added })
  expect((await detail(ONE_WAY)).refund.passenger_index).toEqual([1, 2])
  expect((await detail(ONE_WAY, '&passenger=0')).refund.passenger_index).toEqual([0])
  await operate('机票', ONE_WAY, '同意退票')
  expect((await operate('机票', ONE_WAY, '完成退款', info.realAmount)).status).toBe(409)
  await operate('机票', ONE_WAY, '完成退款', '100')
  expect((await detail(ONE_WAY)).info).toMatchObject({
    status: 10,
    recharge_order_refund_status: 23,
    refund_price: '400.50',
  })
})

test('only a paid rebooking changes the order’s cost and ticket', async () => {
  const { info: before } = await detail(TWO_TICKETS)
  const approve = async () => {
    await rebook(TWO_TICKETS, 2, 'HKT', 'SHA')
    await operate('机票', TWO_TICKETS, '同意改签', '100.5', '20')
  }
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
  await approve()
  expect((await owner.get(`/order/info?order_id=${TWO_TICKETS}`)).data).toMatchObject({ status: 0, amount: '120.50' })
  const { info: waiting } = await detail(TWO_TICKETS)
  for (const sum of ['amount', 'disAmount']) expect(Number(waiting[sum])).toBe(Number(before[sum]) + 120.5)
  const late = (await owner.post('/flight/order/pay', { order_number: TWO_TICKETS, pay_config_id: 11 })).data
  vi.setSystemTime(Date.now() + 41 * MINUTE)
  expect((await owner.get(`/recharge/pay_status?order_id=${TWO_TICKETS}`)).data.status).toBe(4)
  expect(await (await server.request(late.pay_url)).text()).toContain('链接已失效')
  expect((await detail(TWO_TICKETS)).info).toMatchObject({
    status: 4,
    recharge_order_status: 2,
    realAmount: before.realAmount,
  })

  await approve()
  const { data } = await owner.post('/flight/order/pay', { order_number: TWO_TICKETS, pay_config_id: 11 })
  await server.request(data.pay_url, { method: 'POST' })
  expect((await owner.get(`/recharge/pay_status?order_id=${TWO_TICKETS}`)).data.status).toBe(2)
  await operate('机票', TWO_TICKETS, '改签出票')
  const { info, rebook: saved } = await detail(TWO_TICKETS)
  expect([info.status, Number(info.realAmount)]).toEqual([16, Number(before.realAmount) + 120.5])
  expect(saved.passengers).toEqual([{ index: 0, new_ticket_no: expect.stringMatching(/^\d{3}-\d{10}$/) }])

  await rebook(TWO_TICKETS, 2, 'HKT', 'SHA', { passenger: [1] })
  await operate('机票', TWO_TICKETS, '同意改签', '80', '20')
  await server.request(data.pay_url, { method: 'POST' })
  expect((await owner.get(`/recharge/pay_status?order_id=${TWO_TICKETS}`)).data.status).toBe(0)
  const second = (await owner.post('/flight/order/pay', { order_number: TWO_TICKETS, pay_config_id: 11 })).data
  await server.request(second.pay_url, { method: 'POST' })
  expect((await detail(TWO_TICKETS)).info.rebook_price).toBe('180.50')
})

const orderNotices = async (): Promise<Notice[]> => (await owner.get('/msg/list_v2?sub_type=6')).data.result

test('tickets that nobody has paid to rebook are still to be used', async () => {
  const approved = '8800215004'
  await owner.get(`/order/cancel?order_id=${approved}`)
  const { result } = (await owner.get('/order/mineV2?status=3&type=5')).data
  expect(result.map(({ order_id }: { order_id: string }) => order_id)).toContain(approved)
})

test('a rebooking that costs nothing tells of no payment', async () => {
  await rebook(ONE_TICKET, 3, 'SHA', 'OSA')
  const known = (await orderNotices()).map(({ id }) => id)
  await operate('机票', ONE_TICKET, '同意改签', '0', '0')
  await operate('机票', ONE_TICKET, '改签出票')
  const added = (await orderNotices()).filter(({ id }) => !known.includes(id))
  expect(added.map(({ title }) => title)).toEqual(['改签成功', '改签已同意'])
})

test('after a rebooking that no airline could ticket, the old tickets are valid again and its cost comes back', async () => {
  const FAILED = '8800215018'
  const { info: before } = await detail(FAILED)
  expect((await refund(FAILED)).message).toBe('当前订单无法退改')
  await operate('机票', FAILED, '保留原机票')
  const { info } = await detail(FAILED)
  const cost = Number(before.rebook_price) + Number(before.handling_fee)
  expect([info.status, Number(info.realAmount), info.rebook_price]).toEqual([
    4,
    Number(before.realAmount) - cost,
    '0.00',
  ])
  expect((await refund(FAILED)).code).toBe(20000)
})
