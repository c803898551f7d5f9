import { afterEach, expect, test, vi } from 'vitest'
import { DeliveryKind } from '../../../src/service/model/kinds.ts'
import { accounts } from '../../base/people.ts'
import { moment } from '../../base/time.ts'
import { refundOrder } from '../../order/life.ts'
import { orders } from '../../order/store.ts'
import { countInvited } from '../../personal/account/invitations.ts'
import { type appWith, logIn, operate, visitor } from '../../testing.ts'

type App = ReturnType<typeof appWith>

const draw = (app: App, id = 1) => app.get(`/special/lottery/program?special_id=${id}`)
const couponsOf = async (app: App) => (await app.get('/coupon/hold?status=0')).data.total
const envelope = async (app: App, id: number) => (await app.get(`/carve/up/details?id=${id}`)).data

afterEach(() => void vi.useRealTimers())

test('a first draw wins, tells its prize a little later and to nobody else, and is recorded', async () => {
  const [app, other] = [await logIn('13900007001'), await logIn('13900007002')]
  const luck = vi.spyOn(Math, 'random').mockReturnValue(0.9999)
  const { identification } = (await draw(app)).data
  luck.mockRestore()
  const result = `/special/lottery/result?special_id=1&identification=${identification}`
  expect((await app.get(result)).data.info).toEqual([])
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 2000 })
  const { id } = (await app.get(result)).data.info
  expect((await app.get('/special/prizes')).data.result).toMatchObject([{ special_details_info: { details_id: id } }])
  expect((await other.get(result)).message).toBe('没有这次抽奖')
})

test('a prize of points is credited, and stands in the history', async () => {
  const app = await logIn('13900007020')
  const luck = vi.spyOn(Math, 'random').mockReturnValue(0.6)
  await draw(app)
  luck.mockRestore()
  expect((await app.get('/integral/list')).data.result).toMatchObject([{ show_name: '海岛幸运季抽奖', after: 100 }])
  expect((await app.get('/signIn/getConfig')).data.integral).toBe(100)
})

test('a prize of money is in the wallet, and goods wait among the parcels for an address', async () => {
  const app = await logIn('13900007021')
  const luck = vi.spyOn(Math, 'random').mockReturnValue(0.44)
  await draw(app)
  luck.mockReturnValue(0.58)
  await draw(app)
  luck.mockRestore()
  expect((await app.get('/user/wallet')).data.wallet).toBe('8.80')
  const parcels = (await app.get(`/points/orders?type=${DeliveryKind.prizes}`)).data.data
  expect(parcels).toMatchObject([{ show_name: '旅行箱', address_id: null }])
})

test('three draws are free, and sharing brings one more a day', async () => {
  const app = await logIn('13900007003')
  for (const left of [2, 1, 0]) expect((await draw(app)).data.number).toBe(left)
  expect((await draw(app)).message).toBe('无抽奖次数了')
  await app.get('/special/share?special_id=1')
  expect((await app.get('/special/share?special_id=1')).data.number).toBe(1)
})

test('a lottery gives nothing until the staff start it, nor after they end it', async () => {
  const app = await logIn('13900007004')
  const claim = () => app.post('/coupon/subject/receive', { id: 702, special_subject_details_id: 2 })
  expect([(await draw(app, 2)).message, (await claim()).message]).toEqual(Array(2).fill('活动暂未开始，敬请关注'))
  await operate('抽奖专题', 2, '立即开始')
  await claim()
  expect((await claim()).message).toBe('你已经领过这张券了')
  expect(await couponsOf(app)).toBe(1)
  await operate('抽奖专题', 2, '立即结束')
  expect((await draw(app, 2)).message).toBe('活动已结束')
})

test('the coupons of the holiday campaign are given once, and only there', async () => {
  const app = await logIn('13900007005')
  expect((await app.post('/coupon/subject/receive', { id: 711, special_subject_details_id: 1 })).code).toBe(40000)
  expect((await app.get('/special/correct/receive?id=1')).message).toBe('领取成功')
  expect((await app.get('/special/correct/receive?id=1')).code).toBe(40000)
  expect(await couponsOf(app)).toBe(6)
  expect((await app.get('/special/correct/detail?id=1')).data.receive).toBe(true)
})

test('an invited friend counts for the inviter and for all, in envelopes that run', async () => {
  const app = await logIn('13800138001')
  const before = await envelope(app, 1)
  for (const friend of accounts.list({ id: 3 })) countInvited(friend, 2)
  expect(await envelope(app, 1)).toMatchObject({ user_complete_count: 1, complete_count: before.complete_count + 1 })
  expect((await envelope(app, 5)).user_complete_count).toBe(0)
})

test('a paid order counts until it is refunded', async () => {
  const app = await logIn()
  const [order] = orders.list({ user_id: 1, pid: 0, package_status: 13, refund_status: 0 })
  if (!order) throw new Error('No order is seeded')
  const paid = orders.change(order, { success_time: moment() })
  const before = (await envelope(app, 2)).user_complete_count
  refundOrder(paid)
  expect(before - (await envelope(app, 2)).user_complete_count).toBeCloseTo(order.amount)
})

test('the staff move the total of an envelope', async () => {
  expect((await operate('现金红包', 1, '修改', '很多')).status).toBe(409)
  await operate('现金红包', 1, '修改', '2000')
  expect((await envelope(visitor, 1)).complete_count).toBe(2000)
})

test('an envelope that reached its target is shared out once, among those who qualify', async () => {
  const [inviter, idler] = [await logIn('13800138002'), await logIn('13800138001')]
  for (const friend of accounts.list().slice(3, 8)) countInvited(friend, 3)
  const shareOut = async () => (await operate('现金红包', 1, '发放红包')).status
  await operate('现金红包', 1, '修改', '2500')
  expect(await shareOut()).toBe(409)
  await operate('现金红包', 1, '立即结束')
  expect([await shareOut(), await shareOut()]).toEqual([303, 409])
  expect(Number((await inviter.get('/user/wallet')).data.wallet)).toBeCloseTo(20_000 / 500, 0)
  expect((await idler.get('/user/wallet')).data.wallet).toBe('0.00')
})
