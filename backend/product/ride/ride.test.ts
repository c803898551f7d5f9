/*
 * Runs the ride endpoints end to end, through requests of two logged-in accounts and a visitor,
 * and now and then looks into the order store for what a response doesn't show. The accounts, the
 * payment method and the days of one ferry line are fetched once, before any test is declared. The
 * tests share that backend state, so coupons received, orders paid and a ride taken off sale stay
 * for the tests below them. The expected ids, names and texts come from the seed files.
 */
import { describe, expect, test } from 'vitest'
import type { Coupon } from '../../../src/service/api/coupon.ts'
import { orders } from '../../order/store.ts'
import { logIn, operate, visitor } from '../../testing.ts'
import { OFF_LINE_FERRY } from './seed/ferries.ts'

const app = await logIn()
/**
 * A second account, needed to show that a stranger can't delete a reply.
 */
const other = await logIn('13900005555')
const [way] = (await app.get('/recharge/paylist')).data

const daysOf = async (path: string) => (await app.get(path)).data
/**
 * A valid base for every payment here: number equals the count of members, and the tests break one
 * field at a time.
 */
const contact = { members: [1, 2], number: 2, username: '林小满', phone: '13800138000', pay_config_id: way.id }
const orderOf = (order_id: string) => orders.first({ order_id })

const days = await daysOf('/boat/date_price?pid=101&line_id=10102')

describe('a ferry order', () => {
  // The first days on offer may end while the tests run.
  const priced = days.findLast(({ price }: { price: number }) => price > 0)
  // A price of -1 marks a day that is listed but has no quote, which the refusals below need.
  const open = days.findLast(({ price }: { price: number }) => price === -1)
  const body = { ...contact, line_id: 10102, date: priced.date }

  test("costs the day's price with the markup for each place, less a coupon of the ferries", async () => {
    // The list argument ends in its own query, so the default gives
    // /coupon/use?&product_type=2&product_id=101. Ferries and transfers both ask with product type
    // 2, and only the product id tells them apart.
    const couponsFor = async (product: string, list = 'use?'): Promise<Coupon[]> =>
      (await app.get(`/coupon/${list}&product_type=2${product}`)).data.result
    const [FERRY, TRANSFER] = ['&product_id=101', '&product_id=1']
    const typed = [
      [FERRY, new Set([0, 3])],
      [TRANSFER, new Set([0, 2])],
      // Promotions ask for coupons without naming a product.
      ['', new Set([0])],
    ] as const
    const typesOf = (coupons: Coupon[]) => new Set(coupons.map(({ product_type }) => product_type))
    // Every offered coupon is received before the held ones are checked, since the check below
    // expects the same types among the coupons ready for use.
    for (const [product, types] of typed) {
      const offered = await couponsFor(product, 'list?position=4')
      expect(typesOf(offered)).toEqual(types)
      for (const { id } of offered) await app.post('/coupon/receive', { id })
    }
    for (const [product, types] of typed) expect(typesOf(await couponsFor(product))).toEqual(types)

    // Finds the coupon by name among those usable for the given product, but always pays for the
    // ferry, so a transfer's coupon can be tried on it.
    const pay = async (product: string, name: string) => {
      const held = (await couponsFor(product)).find((coupon) => coupon.name === name)
      return await app.post('/boat/pay', { ...body, user_coupon_id: held?.id })
    }
    expect((await pay(TRANSFER, '接送机无门槛')).message).toBe('这张优惠券不能使用')
    const { data } = await pay(FERRY, '船票立减券')
    // Two places, then 25 off once for the whole order. With a price of 420 and a markup of 20,
    // that is 440 * 2 - 25 = 855.
    const amount = (priced.price + priced.markup) * 2 - 25
    expect(orderOf(data.order_id)).toMatchObject({ product_type: 3, product_id: 101, amount })
  })

  // Each row replaces one field of a body that is otherwise accepted, so the message can only come
  // from that field. Number 1, for example, contradicts the two members.
  test.each([
    [{ date: open.date }, '暂无报价，无法预定'],
    [{ date: '2020-01-01' }, '该日期不可预订'],
    [{ number: 1 }, '出行人与数量不符'],
    [{ phone: '12345' }, '请输入正确的手机号'],
    [{ line_id: 101 }, '该套餐已下架'],
  ])('with %j is refused', async (change, message) => {
    expect((await app.post('/boat/pay', { ...body, ...change })).message).toBe(message)
  })
})

test("a transfer takes only a day of its own line, and keeps the line's end", async () => {
  // Takes the first day of each of two lines of the same package. Their price ids differ by line,
  // which the first refusal below relies on.
  const [[own], [another]] = await Promise.all(
    [101, 102].map((id) => daysOf(`/transfer/prices?package_id=1&line_id=${id}`)),
  )
  const ends = {
    start_address: { info: 'CA821', address: '别处' },
    end_address: { info: 'CA821', address: '椰风别墅' },
  }
  // The change is spread last, so it overrides the valid fields above it.
  const pay = (change: object) =>
    app.post('/transfer/package/pay_start', {
      ...contact,
      ...ends,
      package_id: 1,
      line_id: 101,
      price_id: own.id,
      ...change,
    })

  expect((await pay({ price_id: another.id })).message).toBe('该日期不可预订')
  expect((await pay({ end_address: null })).message).toBe('请输入到达地址')
  // The traveller's start address is not kept: the journey begins at the terminal of transfer 1
  // from the seed, while the flight and the destination come from the request.
  expect(orderOf((await pay({})).data.order_id)?.details).toMatchObject({
    journey: { from: '普吉国际机场 国际航站楼', flight: 'CA821', to: '椰风别墅' },
  })
})

// The two words are divided by a space, and the name holds both without their being side by side.
test('a ride is found by its kind and its place together', async () => {
  const { result } = (await visitor.get(`/transfer/packages?search=${encodeURIComponent('芭东 接送机')}`)).data
  expect(result.map(({ name }: { name: string }) => name)).toContain('芭东至普吉机场接送机，舒适轿车准时到酒店')
})

// Ferry 107 is the only one that the search finds, so the total drops from 1 to 0. Its page then
// answers with an empty list, while its prices are refused with a message. Nothing puts it back on
// sale, so later tests can't count on it.
test('what the staff take off sale leaves the list, and has no page and no prices', async () => {
  const found = async () => (await visitor.get('/boat/list?paging_id=1&name=斯米兰')).data.total
  expect(await found()).toBe(1)
  await operate('船票和接送机', 107, '下架')
  expect(await found()).toBe(0)
  expect((await visitor.get('/boat/info?pid=107')).data).toEqual([])
  expect((await visitor.get('/boat/date_price?pid=107&line_id=10701')).message).toBe('该产品已下架')
})

test('a favourite that is off sale can be given up, but not taken again', async () => {
  const toggle = () => app.get(`/boat/favorite?id=${OFF_LINE_FERRY}`)
  await toggle()
  expect((await app.get('/mine/favorite?type=4')).data.result).not.toContainEqual(
    expect.objectContaining({ id: OFF_LINE_FERRY }),
  )
  // The list no longer holds the ferry at this point, so the same call now means adding it, and
  // that is refused.
  expect((await toggle()).message).toBe('该产品已下架')
})

test('a reply names whom it answers, and only its author deletes it', async () => {
  const newest = async () => (await app.get('/boat/comments?id=101')).data.result[0]
  // Taken before the reply and the like, so that the counts can be compared with it afterwards.
  const before = await newest()
  const replies = async () => (await app.get(`/boat/comment/replys?id=${before.id}&page_size=100`)).data.result
  const [asked] = await replies()

  await app.post('/boat/comment/reply', { id: before.id, content: '同问', ref_comment_id: asked.id })
  await app.get(`/boat/comment/star?id=${before.id}`)
  const [own] = await replies()
  expect(own).toMatchObject({ content: '同问', city: '广州', ref: { nickname: asked.user_info.nickname } })
  expect(await newest()).toMatchObject({
    reply_num: before.reply_num + 1,
    star_num: before.star_num + 1,
    is_star: true,
  })

  expect((await other.post('/boat/comment/delete', { id: own.id })).message).toBe('只能删除自己的评论')
  expect((await app.post('/boat/comment/delete', { id: before.id })).message).toBe('只能删除自己的评论')
  // Even the author can't reach a ferry's reply through the transfer endpoint. The deletion below
  // then still finds it, and the reply count returns to where it began.
  expect((await app.get(`/transfer/comment/delete?id=${own.id}`)).message).toBe('该评论已删除')
  await app.post('/boat/comment/delete', { id: own.id })
  expect(await newest()).toMatchObject({ id: before.id, reply_num: before.reply_num })
})
