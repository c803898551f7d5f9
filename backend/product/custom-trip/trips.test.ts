import { expect, test, vi } from 'vitest'
import type { CustomOrder } from '../../../src/service/api/custom-trip.ts'
import { addDays, parseTime } from '../../../src/util/time.ts'
import { logIn, operate } from '../../testing.ts'

const owner = await logIn()
const trips: CustomOrder[] = (await owner.get('/custom/lists?status=0')).data.result

const inState = (status: number) => trips.find((trip) => trip.status === status) ?? expect.unreachable()
const statusOf = async ({ id }: CustomOrder) => (await owner.get(`/custom/details?id=${id}`)).data.status
const askRefund = ({ order_number }: CustomOrder) =>
  owner.get(`/order/refund_v2?order_id=${order_number}&refund_id=1&phone=13800138000&caption=&assets=[]`)

test('every seeded trip that is paid has its payment, at its own price', async () => {
  for (const { order_number, discounted_price } of trips.filter(({ payment_time }) => payment_time)) {
    expect((await owner.get(`/order/info?order_id=${order_number}`)).data.amount).toBe(discounted_price)
  }
  expect(trips.filter(({ payment_time }) => payment_time)).toHaveLength(11)
})

test.each([
  ['verify', 1],
  ['verify', 3],
  ['cancel', 4],
  ['cancel', 13],
  ['delete', 3],
])('no %s in the state %i', async (step, status) => {
  expect((await owner.get(`/custom/${step}?id=${inState(status).id}`)).message).toBe('当前订单状态不能这样操作')
})

test("another's trip can't be seen, and an unplanned one can't be paid", async () => {
  const { id, order_number } = inState(1)
  expect((await (await logIn('13800138001')).get(`/custom/details?id=${id}`)).message).toBe('订单不存在')
  expect((await owner.post('/recharge/payRestart', { order_id: order_number, pay_config_id: 11 })).code).not.toBe(20000)
})

test('a trip that should have begun can be neither accepted nor paid', async () => {
  const [planned, due] = [inState(2), inState(3)]
  vi.useFakeTimers({ now: addDays(parseTime(planned.play_start_date) ?? new Date(), 1), toFake: ['Date'] })
  const answers = [
    await owner.get(`/custom/verify?id=${planned.id}`),
    await owner.post('/custom/pay', { id: due.id, pay_config_id: 11 }),
    await owner.post('/recharge/payRestart', { order_id: due.order_number, pay_config_id: 11 }),
  ]
  vi.useRealTimers()
  expect(answers.map(({ message }) => message)).toEqual(Array(3).fill('游玩日期已过，请取消订单后重新定制'))
})

test('a trip under way is completed once its last day is over, and a cancelled one is not', async () => {
  const [begun, cancelled] = [inState(0), inState(11)]
  const { play_start_date, day = 0 } = begun
  const seen = []
  for (const later of [day - 1, day]) {
    vi.useFakeTimers({ now: addDays(parseTime(play_start_date) ?? new Date(), later), toFake: ['Date'] })
    seen.push([await statusOf(begun), await statusOf(cancelled)])
  }
  vi.useRealTimers()
  expect(seen).toEqual([
    [0, 11],
    [13, 11],
  ])
})

test.each([3, 7, 13])('no refund in the state %i', async (status) => {
  expect((await askRefund(inState(status))).code).not.toBe(20000)
})

test('a trip that was paid offline can be refunded, unless it was also ordered there', async () => {
  const due = inState(3)
  const seen = []
  await operate('定制游', due.id, '线下已付')
  for (const trip of [due, trips.find(({ online }) => online === 2) ?? expect.unreachable()]) {
    await askRefund(trip)
    seen.push(await statusOf(trip))
  }
  expect(seen).toEqual([6, 5])
})

test('a refund is withdrawn, asked for again and refused for good', async () => {
  const trip = inState(14)
  const seen = []
  for (const step of [
    () => askRefund(trip),
    () => owner.get(`/order/refund/cancel?order_id=${trip.order_number}`),
    () => askRefund(trip),
    () => operate('定制游', trip.id, '拒绝退款'),
    () => askRefund(trip),
  ]) {
    await step()
    seen.push(await statusOf(trip))
  }
  expect(seen).toEqual([6, 12, 6, 7, 7])
})
