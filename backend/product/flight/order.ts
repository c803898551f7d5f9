import type { FlightOrderDetail, Routing } from '../../../src/service/api/flight.ts'
import type * as api from '../../../src/service/MainService.ts'
import { NoticeSubject, ProductType } from '../../../src/service/model/kinds.ts'
import { PaymentStatus, stageOf, wasPaid } from '../../../src/service/model/orderStage.ts'
import { partiesOf, Ticketing } from '../../../src/service/model/ticketing.ts'
import { addAmounts, formatFixed } from '../../../src/util/money.ts'
import { type AnswerTo, type Endpoints, refuse, type Whole } from '../../base/endpoint.ts'
import { addTopic } from '../../base/topics.ts'
import { lapseAttempts, startPayment } from '../../order/payment.ts'
import { sell } from '../../order/sell.ts'
import { type Order, orders, shownDeadline } from '../../order/store.ts'
import { releaseSeats, releaseSomeSeats, segmentsOf } from './seats.ts'
import { seededFlightOrders } from './seed/orders.ts'
import type { Rebooking, Tickets, Wish } from './tickets.ts'

export type FlightOrder = Order<Tickets>

addTopic(NoticeSubject.flight, () => ({ title: '机票' }))

export function changeTickets(order: FlightOrder, tickets: Partial<Tickets>, state: Partial<Order> = {}): void {
  orders.change(order, { ...state, details: { ...order.details, ...tickets } })
}

const openBillOf = ({ details }: FlightOrder) =>
  details.status === Ticketing.rebookingApproved ? details.rebooking?.bill : undefined

/** An unpaid rebooking leaves the old tickets valid. */
function dropRebooking(order: FlightOrder, amount: number): void {
  changeTickets(order, { status: Ticketing.issued, rebooking: undefined }, { status: PaymentStatus.paid, amount })
  lapseAttempts(order.order_id)
}

const REFUNDS: number[] = [Ticketing.refundAsked, Ticketing.refunding, Ticketing.partlyRefunded, Ticketing.refunded]

const waysOf = ({ fromSegments = null, retSegments = null }: Partial<Whole<Routing>>): Whole<Routing> => ({
  fromSegments,
  retSegments,
})

export const flightOrders = sell<Tickets>(ProductType.flight, {
  hasOwnDesk: true,

  describe({ title, details: { status, search, routing, passengers, rebooking, username, phone } }) {
    const names = passengers.map(({ name }) => name)
    const parties = partiesOf(names, routing, rebooking?.ticketNos && rebooking)
    return {
      title,
      product_info: {
        fromCityName: search.fromCityName,
        toCityName: search.toCityName,
        tripType: routing.retSegments?.length ? 2 : 1,
        routing: waysOf(parties[0]?.routing ?? routing),
        parties: parties.length > 1 ? parties.map((party) => ({ ...party, routing: waysOf(party.routing) })) : null,
        username,
        phone,
      },
      flight_info: { status },
    }
  },

  paid(order) {
    const bill = openBillOf(order)
    if (!bill) return changeTickets(order, { status: Ticketing.awaited })
    const sums = { amount: addAmounts(bill.amount, order.amount), total: addAmounts(order.total, order.amount) }
    changeTickets(order, { status: Ticketing.rebookingPaid }, { ...sums, success_time: bill.success_time })
  },

  released(order) {
    const bill = openBillOf(order)
    const { status, refund, routing } = order.details
    if (bill) dropRebooking(order, bill.amount)
    else if (status !== Ticketing.partlyRefunded || !refund) releaseSeats(order.order_id)
    else {
      const refunded = segmentsOf(routing).filter((_, place) => refund.segments.includes(place))
      releaseSomeSeats(order.order_id, refunded, refund.passengers.length)
    }
  },

  hasOwnRefund: ({ details }) => REFUNDS.includes(details.status),

  // Tickets are refunded through their airline, not like other orders.
  charge: ({ amount }) => amount,
})

flightOrders.seed(seededFlightOrders)

function describeInfo(order: FlightOrder): Whole<FlightOrderDetail>['info'] {
  const { status, username, phone, email, issued_at = '', rebooking } = order.details
  // While a rebooking waits for its money, the order's amount is that of the rebooking.
  const amount = openBillOf(order)?.amount ?? order.amount
  return {
    order_number: order.order_id,
    status,
    recharge_order_status: order.status,
    recharge_order_refund_status: order.refund_status,
    created_at: order.created_at,
    success_time: order.success_time ?? '',
    ticketing_date: issued_at,
    out_time: shownDeadline(order) ?? '',
    contact_name: username,
    contact_mobile: phone,
    contact_email: email,
    amount: formatFixed(amount),
    disAmount: formatFixed(order.total),
    realAmount: formatFixed(wasPaid(order) ? amount : 0),
    refund_price: formatFixed(stageOf(order) === 'refunded' ? (order.refund?.fee ?? amount) : 0),
    rebook_price: formatFixed(rebooking?.bill?.price),
    handling_fee: formatFixed(rebooking?.bill?.fee),
    passengers: listPassengers(order),
  }
}

const listPassengers = ({ details: { passengers, ticketNos } }: FlightOrder) =>
  passengers.map(({ name, phone, cardType, cardNum, age_type }, place) => ({
    name,
    phone,
    cardType,
    cardNum,
    age_type,
    ageType: age_type,
    ticketNo: ticketNos?.[place] ?? '',
  }))

const describeWish = ({ phone, assets, passengers }: Wish) => ({
  phone,
  assets: JSON.stringify(assets),
  passenger_index: [...passengers],
})

const describeRefund = (refund: Tickets['refund']): Whole<FlightOrderDetail>['refund'] =>
  refund
    ? {
        ...describeWish(refund),
        caption: refund.caption,
        refund: refund.reason,
        segments_index: [...refund.segments],
      }
    : null

function describeRebooking(rebooking: Rebooking | undefined): Whole<FlightOrderDetail>['rebook'] {
  if (!rebooking) return null
  const { caption, reason, type, search, routing, ticketNos = [] } = rebooking
  const passengers = rebooking.passengers.map((index, place) => ({ index, new_ticket_no: ticketNos[place] ?? '' }))
  return { ...describeWish(rebooking), instructions: caption, reason, type, search, routing, passengers }
}

export const endpoints: Endpoints = {
  'GET /flight/order/detail': ({ account, text, number }): AnswerTo<typeof api.planeOrderInfo> => {
    const order = flightOrders.own(account, text('order_number'))
    const { search, routing, refund, rebooking } = order.details
    return {
      info: describeInfo(order),
      search,
      productInfo: { routing },
      detail: { orderDetail: { passengers: order.success_time ? listPassengers(order) : [] } },
      refund: number('refund', 0) ? describeRefund(refund) : null,
      rebook: number('rebook', 0) ? describeRebooking(rebooking) : null,
    }
  },

  'POST /flight/order/pay': (call): AnswerTo<typeof api.planeRebook> => {
    const order = flightOrders.own(call.account, call.text('order_number'))
    return openBillOf(order) ? startPayment(call, order) : refuse('没有待支付的改签')
  },
}
