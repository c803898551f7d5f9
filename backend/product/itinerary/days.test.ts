import { expect, test, vi } from 'vitest'
import { logIn, operate, visitor } from '../../testing.ts'

// The trip would move on at midnight.
vi.useFakeTimers({ toFake: ['Date'] })

const owner = await logIn()
const tripIn = async (status: number) => (await owner.get(`/order/trip/list?status=${status}`)).data[0].order_sn
const statesOf = async (order: string) =>
  (await owner.get(`/order/trip/trips?order_sn=${order}`)).data.map(({ status }: { status: number }) => status)

test('the days follow the trip, which the staff can move on up to its last day', async () => {
  expect(new Set(await statesOf(await tripIn(1)))).toEqual(new Set([1]))
  expect(new Set(await statesOf(await tripIn(3)))).toEqual(new Set([3]))

  const order = await tripIn(2)
  expect(await statesOf(order)).toEqual([3, 2, 1, 1, 1])
  await operate('进行中的行程', order, '进入下一天')
  expect(await statesOf(order)).toEqual([3, 3, 2, 1, 1])
  for (const status of [303, 303, 409]) expect((await operate('进行中的行程', order, '进入下一天')).status).toBe(status)
  expect(await statesOf(order)).toEqual([3, 3, 3, 3, 2])
})

test('only the owner reads the days and events of a trip', async () => {
  const query = `?order_sn=${await tripIn(2)}&day=2`
  const stranger = await logIn('13800138001')
  for (const path of ['/order/trip/trips', '/order/trip/info']) {
    expect((await stranger.get(path + query)).message).toBe('行程不存在')
    expect((await visitor.get(path + query)).message).toBe('请先登录')
  }
  const { data } = await owner.get(`/order/trip/info${query}`)
  expect(new Set(data.map(({ event_type }: { event_type: number }) => event_type))).toEqual(new Set([1, 2, 3, 4, 5]))
})
