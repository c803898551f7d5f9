import { afterEach, expect, test, vi } from 'vitest'
import type { Coupon } from '../../../src/service/api/coupon.ts'
import { MINUTE } from '../../base/time.ts'
import { logIn } from '../../testing.ts'

afterEach(() => vi.useRealTimers())

test('the time to collect a coupon runs out', async () => {
  const [early, late] = [await logIn('13900000001'), await logIn('13900000002')]
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2031, 4, 1, 12) })
  const { result } = (await early.get('/coupon/list?position=1')).data
  const { id } = result.find(({ name }: Coupon) => name === '整点秒杀券')
  expect((await early.post('/coupon/receive', { id })).code).toBe(20000)
  expect((await early.post('/coupon/receive', { id })).message).toBe('你已经领过这张券了')
  vi.setSystemTime(Date.now() + 21 * MINUTE)
  expect((await late.post('/coupon/receive', { id })).message).toBe('已过领取时间')
})

test.each([
  [0, ['机票立减券', '岛上好物满减券', '老朋友出游礼', '生日月专属折扣']],
  [1, ['生日月专属折扣']],
  [2, ['落地接机券', '乳胶寝具满减券']],
])('the held coupons with the status %i', async (status, names) => {
  const { data } = await (await logIn()).get(`/coupon/hold?status=${status}`)
  expect(data.result.map(({ name }: Coupon) => name)).toEqual(names)
})

test('a coupon comes up by itself once a day, for each person', async () => {
  const [app, other] = [await logIn(), await logIn('13800138001')]
  const first = async (who: typeof app): Promise<Coupon> => (await who.get('/coupon/list?position=2')).data.result[0]
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2031, 4, 1, 12) })
  const { id } = await first(app)
  await app.get(`/coupon/user_show?position=2&id=${id}`)
  expect([await first(app), (await first(other)).id]).toEqual([undefined, id])
  vi.setSystemTime(new Date(2031, 4, 2))
  expect((await first(app)).id).toBe(id)
})

test.each([
  [7, '这张优惠券不能领取'],
  [8, '操作成功'],
])("on the %ith, the coupon of the members' day: %s", async (day, message) => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2031, 4, day) })
  expect(await (await logIn()).post('/coupon/receive', { id: 212 })).toMatchObject({ message })
})
