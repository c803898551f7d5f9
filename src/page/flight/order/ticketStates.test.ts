import { expect, test } from 'vitest'
import { Legs } from '@/service/model/kinds'
import { currentTripsOf, passengersOf } from './flightOrder'
import { buttonsOf, buttonWords, chipOf, dueOf, headingOf } from './ticketStates'

test.each([
  [13, 0, 0, '改签待支付', '待支付', '查看改签 改签支付'],
  [13, 1, 0, '待支付', '待支付', '取消订单 去支付'],
  [4, 4, 0, '已取消', '已取消', '删除订单'],
  [4, 2, 20, '退款中', '已出票', '退款/退票 改签'],
  [4, 2, 23, '已退款 ￥0', '已出票', '查看退款'],
  [4, 2, 0, '已出票,等待出行', '已出票', '退款/退票 改签'],
  [12, 2, 0, '改签审核失败', '改签审核失败', '退款/退票 改签'],
  [17, 2, 0, '改签支付失败', '改签支付失败', '退款/退票 改签 查看改签'],
  [18, 2, 0, '改签支付成功', '改签支付成功', '查看改签'],
  [19, 2, 0, '未知', '', ''],
])('tickets %i, payment %i, refund %i: %s', (status, payment, refund, title, chip, buttons) => {
  const info = { status, recharge_order_status: payment, recharge_order_refund_status: refund }
  const words = buttonsOf(info).map((button) => buttonWords[button])
  expect([headingOf(info, 0).title, chipOf(info).label, words.join(' ')]).toEqual([title, chip, buttons])
})

test.each([
  ['改签审核失败', 12, [{ flights: [0] }], '退款/退票 改签'],
  ['改签审核失败', 12, [], '退款/退票 改签'],
  ['已部分退票', 9, [{ flights: [] }, { flights: [0] }], '退款/退票 改签 查看退款'],
  ['改签已出票', 16, [{ flights: [1], wasRebooked: true }], '退款/退票 查看改签'],
  ['改签已出票', 16, [{ name: '林小满' }], '退款/退票 改签 查看改签'],
  ['已全部退票', 10, [{ flights: [] }], '查看退款'],
])('after "%s" the tickets that are left can be changed', (_, status, passengers, words) => {
  const buttons = buttonsOf({ status, recharge_order_status: 2, passengers })
  expect(buttons.map((button) => buttonWords[button]).join(' ')).toBe(words)
})

test('of a rebooking only the difference and the fee are due', () => {
  const info = { amount: '1567.00', rebook_price: '200.00', handling_fee: '120.00', recharge_order_status: 0 }
  expect([dueOf({ ...info, status: 13 }), dueOf({ ...info, status: 1 })]).toEqual(['320.00', '1567.00'])
})

test.each([[undefined], [{ orderDetail: { passengers: [] } }]])(
  "without the airline's list (%j) adults stay adults",
  (detail) => {
    const passengers = passengersOf({ detail, info: { passengers: [{ age_type: 0 }, { age_type: 1 }] } })
    expect(passengers.map(({ isAdult }) => isAdult)).toEqual([true, false])
  },
)

test.each([
  [Legs.out, '陈屿 new back, 林小满 out back'],
  [Legs.back, '陈屿 out new, 林小满 out back'],
  [Legs.both, '陈屿 new newBack, 林小满 out back'],
])('an order that only tells who has a new ticket shows who flies what, rebooked %i', (type, flown) => {
  const ways = (out: string, back?: string) => ({
    fromSegments: [{ flightNumber: out }],
    retSegments: back ? [{ flightNumber: back }] : [],
  })
  const order = {
    info: { status: 16, passengers: [{ name: '林小满' }, { name: '陈屿' }] },
    productInfo: { routing: ways('out', 'back') },
    rebook: { type, passengers: [{ index: 1 }], routing: ways('new', type === Legs.both ? 'newBack' : undefined) },
  }
  const trips = currentTripsOf(order).map(({ names, trip: { routing } }) =>
    [names, routing?.fromSegments?.[0]?.flightNumber, routing?.retSegments?.[0]?.flightNumber].join(' '),
  )
  expect(trips.join(', ')).toBe(flown)
})
