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

test("the members' day gives its coupon on the 8th of each month, once", async () => {
  const app = await logIn()
  const seen = []
  for (const day of ['2031-05-07', '2031-05-08', '2031-05-08', '2031-06-08']) {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${day} 12:00`) })
    seen.push((await app.post('/coupon/receive', { id: 212 })).message)
  }
  expect(seen).toEqual(['这张优惠券不能领取', '操作成功', '你已经领过这张券了', '操作成功'])
})
