import { describe, expect, test } from 'vitest'
import type { OrderRecord } from '../../src/service/api/order.ts'
import { stageOf } from '../../src/service/model/orderStage.ts'
import { dayIn, HOUR } from '../base/time.ts'
import { server } from '../server.ts'
import { logIn, operate } from '../testing.ts'

const owner = await logIn()
const stranger = await logIn('13800138001')

const list = async (query = '') =>
  (await owner.get(`/order/mineV2?page_size=200&${query}`)).data.result as OrderRecord[]
const info = async (id: string) => (await owner.get(`/order/info?order_id=${id}`)).data as OrderRecord
const quote = async (id: string) => (await owner.get(`/order/pre_refund?order_id=${id}`)).data
const askBack = (id: string, more = '') =>
  owner.get(`/order/refund_v2?order_id=${id}&refund_id=1&phone=13800138000${more}`)
const tripOf = async (id: string) =>
  (await owner.get('/order/trip/list')).data.find(({ order_sn }: { order_sn: string }) => order_sn === id)

async function book(inDays: number, { pays = true, user_coupon_id = 0 } = {}): Promise<string> {
  const order = { meal_id: 1011, date: dayIn(inDays), members: [1], pay_config_id: 11, user_coupon_id }
  const { data } = await owner.post('/recharge/payStart', order)
  if (pays) await server.request(data.pay_url, { method: 'POST' })
  return data.order_id
}

async function confirmed(inDays: number, coupon = {}): Promise<string> {
  const id = await book(inDays, coupon)
  await operate('订单', id, '确认订单', '')
  return id
}

describe('the list', () => {
  test('its tabs agree with the counters', async () => {
    const { data: news } = await owner.post('/v1/appQuery10s')
    const tabs = await Promise.all([1, 2, 3, 4, 5].map((status) => list(`status=${status}`)))
    expect(tabs.map((tab) => [...new Set(tab.map(stageOf))].sort().join())).toEqual([
      'unpaid',
      'toConfirm',
      'toTravel',
      'toReview',
      'refunded,refunding',
    ])
    const counters = [news.pay_unpaid, news.be_confirmed, news.not_traveled, news.be_evaluated, news.after_sales]
    expect(tabs.map(({ length }) => length)).toEqual(counters)
  })

  test('the seeded orders were made at times of their own, and paid afterwards', async () => {
    const made = (await list()).filter(({ pid }) => !pid)
    expect(new Set(made.map(({ created_at }) => created_at)).size).toBe(made.length)
    expect(new Set(made.map(({ created_at }) => created_at.slice(-2))).size).toBeGreaterThan(20)
    expect(made.filter(({ created_at, success_time }) => success_time && success_time <= created_at)).toEqual([])
  })

  test.each([1, 2, 3, 4, 5, 9])('it can be narrowed to product %i', async (type) => {
    expect(new Set((await list(`type=${type}`)).map(({ product_type }) => product_type))).toEqual(new Set([type]))
  })

  test('an order is cancelled before it can be deleted, and is gone then', async () => {
    const id = await book(10, { pays: false })
    expect((await list())[0]?.order_id).toBe(id)
    expect((await owner.get(`/order/delete?order_id=${id}`)).message).toBe('订单尚未结束，不能删除')
    await owner.get(`/order/cancel?order_id=${id}`)
    await owner.get(`/order/delete?order_id=${id}`)
    expect((await owner.get(`/order/info?order_id=${id}`)).code).toBe(20001)
    expect((await list()).map(({ order_id }) => order_id)).not.toContain(id)
  })

  test.each(['info', 'cancel', 'delete', 'pre_refund', 'rule_explain', 'refund_info', 'refund_v2', 'refund/cancel'])(
    'a stranger gets nothing from /order/%s',
    async (path) => {
      expect((await stranger.get(`/order/${path}?order_id=8800211001`)).message).toBe('订单不存在')
    },
  )
})

test('a trip moves with its order, and can be deleted once it is over', async () => {
  expect(await tripOf(await book(10, { pays: false }))).toBeUndefined()
  const id = await book(10)
  const seen = [(await tripOf(id)).trip_status]
  expect((await owner.get(`/order/trip/delete?order_sn=${id}`)).message).toBe('行程尚未结束，不能删除')
  for (const step of ['确认订单', '开始行程', '结束行程']) {
    await operate('订单', id, step, '八点在大堂集合')
    seen.push((await tripOf(id)).trip_status)
  }
  expect(seen).toEqual([0, 1, 2, 3])
  await owner.get(`/order/trip/delete?order_sn=${id}`)
  expect(await tripOf(id)).toBeUndefined()
  expect((await info(id)).voucher?.introduce).toBe('八点在大堂集合')
})

describe('refunds', () => {
  test.each([
    [7, 1],
    [6, 0.8],
    [3, 0.8],
    [2, 0.5],
    [1, 0.5],
  ])('%i days before a confirmed tour, %f of the money comes back', async (days, share) => {
    const id = await confirmed(days)
    expect(Number((await quote(id)).can_refund_fee)).toBeCloseTo(Number((await info(id)).amount) * share)
  })

  test('some orders are never refunded: unpaid, under way, gifts, and stays past the deadline', async () => {
    const orders = await list()
    const hopeless = [
      orders.find((order) => stageOf(order) === 'unpaid'),
      orders.find((order) => order.product_type === 1 && stageOf(order) === 'underWay'),
      orders.find((order) => order.pid && order.status === 2),
      orders.find((order) => order.id === 4002),
    ]
    for (const order of hopeless) expect((await askBack(order?.order_id ?? '')).message).toBe('当前订单无法退款')
  })

  test('a request is made once, changed by its id, withdrawn, made again and accepted', async () => {
    const id = await confirmed(20, { user_coupon_id: 2 })
    expect((await askBack(id, '&shown_fee=1')).message).toContain('可退金额已变为')
    await askBack(id)
    expect((await askBack(id)).message).toBe('该订单已申请过退款')
    const stored = () => owner.get(`/order/refund_info?order_id=${id}`)
    await askBack(id, `&id=${(await stored()).data.id}&caption=changed&assets=["/picture/a.png"]`)
    expect((await stored()).data).toMatchObject({ caption: 'changed', assets: '["/picture/a.png"]' })

    await owner.get(`/order/refund/cancel?order_id=${id}`)
    expect(stageOf(await info(id))).toBe('toTravel')
    expect((await stored()).message).toBe('没有退款申请')

    await askBack(id)
    const { amount } = await info(id)
    expect((await operate('退款', id, '同意退款', `${Number(amount) + 1}`)).status).toBe(409)
    await operate('退款', id, '同意退款', '199.5')
    expect(await info(id)).toMatchObject({ refund_status: 23, fee: '199.50' })
    expect((await owner.get(`/order/refund/cancel?order_id=${id}`)).message).toBe('没有待处理的退款申请')
    expect(await tripOf(id)).toBeUndefined()
  })
})

test('paying for a rebooking moves the tickets on', async () => {
  const order = (await list('status=1&type=5')).find(({ flight_info }) => flight_info?.status === 13)
  const { data } = await owner.post('/flight/order/pay', { order_number: order?.order_id, pay_config_id: 11 })
  await server.request(data.pay_url, { method: 'POST' })
  expect(await info(data.order_id)).toMatchObject({ status: 2, flight_info: { status: 14 } })
})

test('a seeded order that waits all day counts down from minutes', async () => {
  const left = Date.parse((await info('8800211001')).out_time ?? '') - Date.now()
  expect(left).toBeGreaterThan(0)
  expect(left).toBeLessThanOrEqual(HOUR)
})
