// Whatever belongs to somebody is refused to everybody else, on every endpoint that takes it.

import { expect, test } from 'vitest'
import { Delivery } from '../src/service/chat/chatMessage.ts'
import { ProductType } from '../src/service/model/kinds.ts'
import { type OrderStage, stageOf } from '../src/service/model/orderStage.ts'
import { dayIn } from './base/time.ts'
import { comments } from './content/note/reactions.ts'
import { isApproved, notes } from './content/note/store.ts'
import { invoices } from './order/invoice/store.ts'
import { invoiceTitles } from './order/invoice/titles.ts'
import { orders } from './order/store.ts'
import { addresses } from './personal/address/index.ts'
import { letterGroup, serviceGroup } from './personal/chat/groups.ts'
import { chatMessages } from './personal/chat/store.ts'
import { openSocket } from './personal/chat/testing.ts'
import { messages } from './personal/message/notify.ts'
import { rewards } from './personal/points/store.ts'
import { reviews } from './personal/review/index.ts'
import { daysOf, linesOf } from './product/tour/line.ts'
import { tours } from './product/tour/seed/tours.ts'
import { type appWith, logIn, onDisk, visitor } from './testing.ts'

const [owner, stranger] = [await logIn(), await logIn('13800138001')]
const own = { user_id: 1 }

const some = <Item>(item: Item | undefined): Item => item ?? expect.unreachable('Nothing of the kind is seeded')
const orderOf = (product_type: ProductType, stage: OrderStage) =>
  some(orders.list({ ...own, product_type, pid: 0 }).find((order) => stageOf(order) === stage))

const { order_id, id: orderId } = orderOf(ProductType.tour, 'toTravel')
const ticket = orderOf(ProductType.flight, 'toTravel').order_id
const application = { order_number: orderOf(ProductType.visa, 'toConfirm').order_id, user_info_id: 521 }
const address = some(addresses.first(own)).id
const invoice = some(invoices.first({ ...own, isIssued: true }))
const title = some(invoiceTitles.first(own)).id
const parcel = some(rewards.first(own)).id
const post = some(notes.list(own).find(isApproved)).id
const unpublished = some(notes.list(own).find((note) => !isApproved(note))).id
const letter = some(chatMessages.list({ from_id: 1 }).at(-1))

await owner.post('/strategy/comment', { id: post, content: '谢谢' })
await owner.post('/guide/comment', { id: some(comments.first({ kind: 'guide' })).item_id, content: '谢谢' })
const commentOn = (kind: 'note' | 'guide') => ({ id: some(comments.list({ ...own, kind }).at(-1)).id })
const reviewOf = (kind: 'destination' | 'ferry' | 'transfer' | 'goods' | 'visa') => ({
  id: reviews.add({ ...some(reviews.first({ kind })), ...own }).id,
})

const line = some(linesOf(some(tours[0]))[0])
const trip = { pid: line.tour.id, meal_id: line.id, date: some(daysOf(line)[0]).date, members: [1] }
/** The first day on offer may end while the tests run. */
const lastDay = async (path: string) => some((await visitor.get(path)).data.at(-1))
const offered = async (page: string, prices: string, offer_id: number) => {
  const [{ id }] = (await visitor.get(`${page}?offer_id=${offer_id}`)).data.activity.lines
  const day = await lastDay(`${prices}?offer_id=${offer_id}&line_id=${id}`)
  return { combo_offer_id: offer_id, price_id: day.id, adult_number: 1, child_number: 0, members: [1] }
}
const flashSale = await offered('/activity/detail', '/activity/prices', 2)
const combo = await offered('/combo/offer/details', '/combo/offer/price', 2)
const search = { fromCity: 'SHA', toCity: 'HKT', fromDate: dayIn(30).replaceAll('-', ''), tripType: 1 }
const { mark, result: flights } = (await visitor.post('/flight/hunt', search)).data
const flight = { mark, data_str: flights[0].data, tripType: '1', adultNumber: 1 }

type Request = [endpoint: string, parameters: Record<string, unknown>]

const each = (parameters: Request[1], ...endpoints: string[]) => endpoints.map((name): Request => [name, parameters])

/** Requests by what a stranger is told. The owner sends each of them, too, so deletions come last. */
const refused: [refusal: string, requests: Request[]][] = [
  [
    '订单不存在',
    [
      ...each({ order_id }, 'GET /order/info', 'GET /order/cancel', 'GET /order/delete', 'GET /order/rule_explain'),
      ...each({ order_id }, 'GET /order/pre_refund', 'GET /order/refund_v2', 'GET /order/refund_info'),
      ...each({ order_id }, 'GET /order/refund/cancel', 'POST /recharge/payRestart', 'GET /recharge/pay_status'),
      ['GET /hotel/cancel', { order_sn: orderOf(ProductType.hotel, 'toTravel').order_id }],
      ...each({ order_number: ticket }, 'GET /flight/order/detail', 'POST /flight/order/pay'),
      ...each({ order_number: ticket }, 'POST /flight/refund/cancel', 'GET /flight/rebook/cancel'),
      ...each({ order_id: ticket }, 'POST /flight/order/refund', 'POST /flight/order/rebook'),
      ...each(application, 'POST /visa/order/file', 'POST /visa/material/clear', 'POST /visa/change/personnel'),
      ['GET /mall/order/receive', { id: orderOf(ProductType.goods, 'toTravel').id }],
      ...each({ id: 1 }, 'GET /custom/details', 'GET /custom/planning_details', 'GET /custom/verify'),
      ...each({ id: 1 }, 'POST /custom/pay', 'GET /custom/cancel', 'GET /custom/delete'),
      ['POST /mine/package/comment', { order_id: orderId }],
      ['POST /transfer/comment/evaluation', { order_id: orderOf(ProductType.transfer, 'toReview').id }],
      ['POST /boat/comment', { order_id: some(orders.first({ product_type: ProductType.ferry })).id }],
      ['POST /hotel/comment', { order_id: orderOf(ProductType.hotel, 'toTravel').id }],
      ['POST /mall/comment/evaluation', { order_id: orderOf(ProductType.goods, 'toReview').id }],
      ['POST /visa/comment/evaluation', { order_id: orderOf(ProductType.visa, 'toReview').id }],
      ['POST /invoice/order/ids', { ids: [orderId] }],
      ['POST /invoice/draw_bill', { order_ids: [orderId] }],
    ],
  ],
  [
    '行程不存在',
    each({ order_sn: order_id, day: 1 }, 'GET /order/trip/trips', 'GET /order/trip/info', 'GET /order/trip/delete'),
  ],
  [
    '游客信息不存在',
    [
      ...each(trip, 'POST /recharge/payStart', 'GET /order/hotel_car', 'GET /order/price/info'),
      ['POST /boat/pay', { line_id: 10101, number: 1, date: dayIn(3), members: [1] }],
      ['POST /transfer/package/pay_start', { package_id: 1, line_id: 101, price_id: 1, number: 1, members: [1] }],
      ['POST /activity/order/pay', flashSale],
      ['POST /combo/order/pay', combo],
      ['POST /flight/book', { ...flight, passengers: [1] }],
      ['POST /visa/pay', { user_info_ids: [1] }],
      ...each({ id: 1 }, 'GET /user/info', 'POST /user/info/saveV2', 'POST /user/info/save', 'GET /user/info/default'),
      ['GET /user/info/remove', { id: 1 }],
      ['POST /flight/delete', { id: 2 }],
    ],
  ],
  [
    '收货地址不存在',
    [
      ...each({ address_id: address }, 'POST /mall/commodity/pay', 'POST /points/lottery/address'),
      ['POST /points/exchange', { id: 14, address_id: address }],
      ...each({ id: address }, 'GET /address/details', 'POST /address/update', 'GET /address/switch_default'),
      ['GET /address/delete', { id: address }],
    ],
  ],
  ['没有这条记录', [['GET /points/verify', { id: parcel }]]],
  ['发票不存在', each({ id: invoice.id }, 'GET /invoice/details', 'GET /invoice/email')],
  [
    '发票抬头不存在',
    each({ id: title }, 'GET /invoice/head/details', 'POST /invoice/head/update', 'GET /invoice/head/delete'),
  ],
  [
    '只能删除自己的评论',
    [
      ['POST /strategy/comment/delete', commentOn('note')],
      ['POST /guide/comment/delete', commentOn('guide')],
      ['POST /area/comment/delete', reviewOf('destination')],
      ['POST /boat/comment/delete', reviewOf('ferry')],
      ['GET /transfer/comment/delete', reviewOf('transfer')],
      ['GET /mall/comment/delete', reviewOf('goods')],
      ['GET /visa/comment/delete', reviewOf('visa')],
    ],
  ],
  [
    '没有找到你的这篇攻略',
    each({ id: post }, 'GET /strategy/detail', 'POST /strategy/user/publish', 'POST /strategy/cancel-apply'),
  ],
  ['只能删除自己的攻略', [['POST /strategy/del', { id: post }]]],
  [
    '该攻略已下架',
    [
      ...each({ id: unpublished }, 'GET /strategy/star', 'GET /strategy/favorite'),
      ...each({ id: unpublished }, 'GET /strategy/comments', 'POST /strategy/comment'),
    ],
  ],
  [
    '无权查看该会话',
    [
      ['GET /consults/groupMsg', { group: letterGroup(1, letter.to_id) }],
      ['GET /consults/groupMsg', { group: serviceGroup(1) }],
    ],
  ],
  ['消息不存在', [['POST /msg/remove', { msg_id: some(messages.first(own)).id }]]],
]

function send(app: ReturnType<typeof appWith>, [endpoint, parameters]: Request) {
  const [method, path = ''] = endpoint.split(' ')
  if (method === 'POST') return app.post(path, parameters)
  const pairs = Object.entries(parameters).map(([key, value]) => `${key}${Array.isArray(value) ? '[]' : ''}=${value}`)
  return app.get(`${path}?${pairs.join('&')}`)
}

test.each(refused.flatMap(([refusal, requests]) => requests.map((request) => ({ refusal, request }))))(
  '$request.0 tells a stranger $refusal',
  async ({ refusal, request }) => {
    const before = onDisk()
    expect(await send(stranger, request)).toMatchObject({ message: refusal, data: null })
    expect((await send(visitor, request)).data).toBeNull()
    expect(onDisk()).toBe(before)
    expect((await send(owner, request)).message).not.toBe(refusal)
  },
)

test('a post that is not published is on no page of a stranger', async () => {
  const seenBy = async (app: typeof owner) => {
    const paths = [
      `/strategy/info?id=${unpublished}`,
      '/strategy/list?uid=1',
      '/strategy/user/list?uid=1&type=image-txt',
    ]
    const answers = await Promise.all(paths.map(app.get))
    return answers.map(({ data }) => [data.result ?? data.list ?? data].flat().some(({ id }) => id === unpublished))
  }
  expect(await seenBy(owner)).toEqual([true, true, true])
  expect(await seenBy(stranger)).toEqual([false, false, false])
})

test('the mark of a letter is of no use to a stranger', async () => {
  const unread = some(chatMessages.list({ to_id: 1, status: Delivery.sent }).find(({ from_id }) => from_id !== 2))
  const marks = [{ mark: unread.mark }]
  const statuses = async (app: typeof owner) =>
    (await app.post('/consults/msgStatus', { marks: JSON.stringify(marks) })).data.total
  expect([await statuses(owner), await statuses(stranger)]).toEqual([1, 0])

  await stranger.post('/consults/deleteMessage', { marks: JSON.stringify(marks) })
  const phone = openSocket(stranger.token)
  phone.emit('service', marks[0])
  phone.emit('read', { marks })
  phone.send(1, '你好', { mark: unread.mark })
  expect(phone.heard('validationError')).toEqual(['消息标识已被使用'])
  expect(chatMessages.find(unread.id)).toEqual(unread)
})
