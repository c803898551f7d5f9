/*
 * Tries promotions from end to end, by sending the server the requests that the app sends and
 * comparing the answers, often by their exact message. The helpers first read an offer's page and
 * prices and then order with the ids found there, as a form would. Staff actions fill groups, move
 * a sale's times and grant refunds. Steps within a test build on each other, so their order can't
 * be changed freely.
 */
import { expect, test, vi } from 'vitest'
import { stageOf } from '../../../src/service/model/orderStage.ts'
import { server } from '../../server.ts'
import { logIn, operate, visitor } from '../../testing.ts'
import { listedDeals } from './cards.ts'
import { combos, deals, findDeal, sales } from './offers.ts'

type App = typeof visitor

const SUCCESS = 20000
/**
 * `app` is the customer most tests act as. `other` is for the case where `app` has bought already
 * and would be refused for that reason.
 */
const app = await logIn()
const other = await logIn('13800138001')

const detail = async (who: App, id: number) => (await who.get(`/activity/detail?offer_id=${id}`)).data
/**
 * Without an index it asks for any group. With `exit` as the last argument, the same request
 * leaves one.
 */
const join = (who: App, ac_id: number, index = -1, cate = 'join') => who.post('/activity/join', { ac_id, index, cate })
const orderOf = async (order_id: string) => (await app.get(`/order/info?order_id=${order_id}`)).data

/**
 * Each list is taken apart by position in `order`: page, prices, payment.
 */
const PATHS = {
  activity: ['/activity/detail', '/activity/prices', '/activity/order/pay'],
  combo: ['/combo/offer/details', '/combo/offer/price', '/combo/order/pay'],
} as const

/** Orders the first day of the first line, and tells what one adult pays on it. */
async function order(kind: keyof typeof PATHS, id: number, more: object = {}, who = app) {
  const [details, prices, pay] = PATHS[kind]
  const { package_id, lines } = (await who.get(`${details}?offer_id=${id}`)).data.activity
  const [day] = (await who.get(`${prices}?offer_id=${id}&line_id=${lines[0].id}`)).data
  const end = { info: 'FD3225', address: '卡塔海滩' }
  // `more` is spread last, so a test can replace any field, such as `line_id` or `members`. The
  // travellers sent by default differ because each account sends its own: 1 for `app`, 6 for
  // `other`.
  const answer = await who.post(pay, {
    ...{ combo_offer_id: id, package_id, line_id: lines[0].id, price_id: day.id, pay_config_id: 11 },
    ...{ adult_number: 1, child_number: 0, members: [who === app ? 1 : 6], username: '林小满', phone: '13800138000' },
    ...{ start_address: end, end_address: end, ...more },
  })
  // The markup is kept apart from the day's price, and a customer pays both. The price is returned
  // after a refusal too, beside the message.
  return { ...answer, price: day.price + (day.markup ?? 0) }
}

/**
 * Makes the part of a `giveaway` entry that names the gift and its day. `place` chooses among the
 * gift's lines, and the first day offered is taken.
 */
async function giftOf(id: number, place = 0) {
  const { lines } = (await app.get(`/combo/giveaway/details?offer_package_id=${id}`)).data
  const [day] = (await app.get(`/combo/giveaway/price?offer_package_id=${id}&line_id=${lines[place].id}`)).data
  return { combo_offer_package_id: id, price_id: day.id }
}

// The list is read while the tests are being set up, so it holds the seeded sales and none that
// the tests below add.
test.each(sales.list())('the seeded order of deal $activity_id was made at its price, in its time', async (sale) => {
  const { type, package_id, price, start_time } = findDeal(sale.activity_id)
  const sold = await orderOf(sale.order_id)
  expect(sold).toMatchObject({ product_type: type, product_id: package_id, amount: price.toFixed(2) })
  expect(sold.created_at > start_time).toBe(true)
})

// Two requests are made for each deal, hence the longer time limit.
test('every promotion has a page, and its lowest day costs what it promises', async () => {
  expect(listedDeals(undefined).length).toBeGreaterThan(40)
  for (const { id } of combos.list()) expect((await app.get(`/combo/offer/details?offer_id=${id}`)).code).toBe(SUCCESS)
  for (const { id, price } of deals.list()) {
    const { lines, const_price } = (await detail(visitor, id)).activity
    const days: { price: number; markup?: number }[] = (
      await visitor.get(`/activity/prices?offer_id=${id}&line_id=${lines[0].id}`)
    ).data
    // A product that usually costs 100, in a deal at 80, has its cheapest day at 80, and a day at
    // 150 becomes 80 + 50 × 80 / 100 = 120. The minimum must therefore be the deal's price, with
    // the markup counted in.
    expect(Math.min(...days.map((day) => day.price + (day.markup ?? 0))), `deal ${id}`).toBeCloseTo(price)
    expect(const_price).toBeGreaterThan(price)
  }
}, 30_000)

// The card calls it `host` and the tour's page `hot`, so a mix-up of the fields would go unnoticed
// without this.
test("a tour's card tells the heat that its page does", async () => {
  const { activity } = await detail(visitor, 1)
  const { hot } = (await visitor.get(`/package/info?pid=${activity.package_id}`)).data
  expect(listedDeals(undefined).find(({ id }) => id === 1)?.host).toBe(hot)
})

test('a group is joined, left, filled and then books once', async () => {
  const standing = async () => (await detail(app, 101)).activity
  expect((await order('activity', 101)).message).toBe('尚未参与拼团')
  expect((await join(app, 101, 2)).message).toBe('这个团已经满了')
  await join(app, 101, 3)
  // Status 1 is a place in an open group, 0 is no place, 3 is a full group and 4 is an order that
  // holds.
  expect(await standing()).toMatchObject({ status: 1, group_index: 3 })
  // Only the own group offers a step, which is to leave it. The others show -1, whether they are
  // full or not, because one person has one place.
  expect((await detail(app, 101)).group.map(({ status }: { status: number }) => status)).toEqual([-1, -1, 1, -1, -1])
  expect((await join(app, 101)).message).toBe('你已经在团里了')
  expect((await order('activity', 101)).message).toBe('尚未拼团成功')
  await join(app, 101, 3, 'exit')
  expect((await standing()).status).toBe(0)

  await join(app, 101, 5)
  // The staff fills the remaining places, after which leaving is refused and ordering becomes
  // possible.
  await operate('拼团', '101-5', '补满')
  expect((await join(app, 101, 5, 'exit')).message).toBe('已经成团，不能退出')
  // The stock is read before the order, to see it fall by one with the order and return with the
  // cancellation. The place in the group outlasts both, so the status goes back to 3 and not to 0.
  const { over } = await standing()
  const { data, price } = await order('activity', 101)
  expect((await orderOf(data.order_id)).amount).toBe(price.toFixed(2))
  expect(await standing()).toMatchObject({ status: 4, over: over - 1 })
  expect((await order('activity', 101)).message).toContain('限购')
  await app.get(`/order/cancel?order_id=${data.order_id}`)
  expect(await standing()).toMatchObject({ status: 3, over })
})

// In deal 1 the newcomer is the last one group 1 needed, so it is full at once. In deal 5 nobody
// is waiting, so they sit alone in group 1. The other two deals are refused before a group is
// looked for.
test('any group is the open one that lacks the fewest, or a new one', async () => {
  await join(app, 1)
  expect((await detail(app, 1)).activity).toMatchObject({ status: 3, group_index: 1 })
  await join(app, 5)
  expect((await detail(app, 5)).group).toMatchObject([{ index: 1, users: [{ nickname: '林小满' }] }])
  expect((await join(app, 107)).message).toBe('该产品已售罄')
  expect((await join(app, 102)).message).toBe('该活动无需拼团')
})

// Each row has a title, the deal, the fields that differ from a plain order, and the message
// expected. Two riders pass the limit, as `adult_number` is still 1, and fail on the count of
// travellers. The last row passes because adults and children are limited separately and a deal's
// tour asks for no contact, so empty strings do no harm.
test.each([
  ['a full group after the end', 108, {}, '操作成功'],
  ['a full group after its deadline', 109, {}, '活动已结束'],
  ['a sale to come', 110, {}, '活动暂未开始，敬请关注'],
  ['a sale that is over', 113, {}, '活动已结束'],
  ['a sale that is sold out', 9, {}, '该产品已售罄'],
  ['a second order', 106, {}, '每人限购一单，你已经下过单了'],
  ['a product off sale', 114, {}, '该产品已下架'],
  ["another line's day", 102, { line_id: 502 }, '该日期不可预订'],
  ['two rides', 102, { adult_number: 2, members: [1, 2] }, '超出了活动的限购数量'],
  ['two riders', 102, { members: [1, 2] }, '出行人与数量不符'],
  ['a child counted as an adult', 2, { members: [3] }, '成人与预定人数不符'],
  ['an adult and a child', 2, { members: [1, 3], child_number: 1, username: '', phone: '' }, '操作成功'],
])('%s', async (_, id, more, message) => {
  expect((await order('activity', id, more)).message).toBe(message)
})

test('the staff starts and ends a sale', async () => {
  await operate('优惠活动', '秒杀10', '立即开始')
  expect((await order('activity', 10)).code).toBe(SUCCESS)
  await operate('优惠活动', '秒杀10', '立即结束')
  // The other account has to try this: `app` holds an order by now, and that is checked before the
  // sale's end.
  expect((await order('activity', 10, {}, other)).message).toBe('活动已结束')
})

test("a combo's second unit costs less, and its gift is paid with it", async () => {
  const two = { adult_number: 2, members: [1, 2] }
  const end = { info: 'FD3225', address: '芭东海滩酒店' }
  // 1011 is the first gift of combo 101: 101 × 10 + 0 + 1.
  const gift = { ...(await giftOf(1011)), start_address: end, end_address: end }
  const count = async () => (await app.get('/order/mineV2')).data.total
  const before = await count()
  expect((await order('combo', 101, two)).message).toBe('请选择赠品类型和出发日期')
  // Gift 31 belongs to combo 3. Its day isn't among those of gift 1011, so the pair must be
  // refused.
  const { price_id } = await giftOf(31)
  expect((await order('combo', 101, { ...two, giveaway: [{ ...gift, price_id }] })).message).toBe('该日期不可预订')
  // Gifts are checked after the main order has been opened, so this makes sure that neither
  // refusal leaves that order behind.
  expect(await count()).toBe(before)

  const { data, price } = await order('combo', 101, { ...two, giveaway: [gift] })
  await server.request(data.pay_url, { method: 'POST' })
  const [main, given] = (await app.get('/order/mineV2')).data.result
  // The second unit costs 0.8 of the first, so two at 1000 come to 1800. One payment moves both
  // orders to status 2, though the gift's own amount is zero.
  expect(main).toMatchObject({ order_id: data.order_id, amount: (price * 1.8).toFixed(2), status: 2 })
  expect(given).toMatchObject({ pid: main.id, product_type: 2, amount: '0.00', status: 2 })
})

test('a combo takes a coupon off its discounted total, and its gift is refunded only with it', async () => {
  await app.post('/coupon/receive', { id: 2 })
  // An order takes the id of the coupon as this customer holds it, which has to be looked up after
  // receiving it.
  const held = (await app.get('/coupon/use?product_type=2')).data.result
  const user_coupon_id = held.find(({ name }: { name: string }) => name === '全场满减').id
  const end = { info: 'FD3225', address: '芭东海滩酒店' }
  const giveaway = [{ ...(await giftOf(1011)), start_address: end, end_address: end }]
  const { data, price } = await order('combo', 101, { adult_number: 2, members: [1, 2], giveaway, user_coupon_id })
  await server.request(data.pay_url, { method: 'POST' })
  const [main, given] = (await app.get('/order/mineV2')).data.result
  // The coupon comes off after the discount: two units at 1000 make 1800, and 1780 is paid.
  expect(main.amount).toBe((price * 1.8 - 20).toFixed(2))

  const refund = (id: string) => app.get(`/order/refund_v2?order_id=${id}&refund_id=1&phone=13800138000`)
  // The gift can't be given back alone. It follows when the staff agrees to refund the main order.
  expect((await refund(given.order_id)).code).not.toBe(SUCCESS)
  await refund(main.order_id)
  await operate('退款', main.order_id, '同意退款')
  expect(stageOf(await orderOf(given.order_id))).toBe('refunded')
})

test('a gift stands under its order, however long they took to write', async () => {
  const end = { info: 'FD3225', address: '芭东海滩酒店' }
  const giveaway = [{ ...(await giftOf(1011)), start_address: end, end_address: end }]
  // The clock moves on a second each time it is read, so two orders that each took their own time
  // would differ. The gift copies the main order's `created_at`, which keeps it right below in the
  // list. Only `Date` is faked, so that the server's waiting still works.
  let now = Date.now()
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.spyOn(Date, 'now').mockImplementation(() => (now += 1000))
  const { data } = await order('combo', 101, { giveaway }).finally(() => vi.useRealTimers())
  const listed: { id: number; pid: number; order_id: string }[] = (await app.get('/order/mineV2')).data.result
  const place = listed.findIndex(({ order_id }) => order_id === data.order_id)
  expect(listed[place + 1]?.pid).toBe(listed[place]?.id)
})

test("a tour's form sends a gift's journey under one end", async () => {
  const [typed, none] = [
    { info: 'FD3226', address: '卡伦海景酒店' },
    { info: null, address: null },
  ]
  // The second line of gift 31 is a ride to the airport. `giftDays` leaves out its first three
  // days, so the day taken here is the fourth.
  const dropOff = await giftOf(31, 1)
  const withEnds = (start_address: object, end_address: object) =>
    order('combo', 3, { giveaway: [{ ...dropOff, start_address, end_address }] })
  // For a ride that ends at the fixed place, the address is read from `end_address`. Typed under
  // the start alone it isn't seen, and the journey lacks its beginning.
  expect((await withEnds(typed, none)).message).toBe('请输入起始地址')
  expect((await withEnds(none, typed)).code).toBe(SUCCESS)
})
