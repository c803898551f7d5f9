import type { OrderedFact } from '../../../src/service/api/common.ts'
import type { FlightOrderDetail, FlightSegment } from '../../../src/service/api/flight.ts'
import type * as api from '../../../src/service/MainService.ts'
import { NoticeSubject, ProductType } from '../../../src/service/model/kinds.ts'
import { PaymentStatus, stageOf, wasPaid } from '../../../src/service/model/orderStage.ts'
import { partiesOf, Ticketing } from '../../../src/service/model/ticketing.ts'
import { cardNameOf } from '../../../src/util/flight/flightDocument.ts'
import { flightClock, flightDate } from '../../../src/util/flight/flightTime.ts'
import { addAmounts, formatFixed } from '../../../src/util/money.ts'
import { type AnswerTo, type Endpoints, refuse, type Whole } from '../../base/endpoint.ts'
import { addPreview } from '../../base/previews.ts'
import { says } from '../../order/orderedFacts.ts'
import { lapseAttempts, startPayment } from '../../order/payment.ts'
import { sell } from '../../order/sell.ts'
import { type Order, orders, shownDeadline } from '../../order/store.ts'
import { releaseSeats } from './seats.ts'
import { seededFlightOrders } from './seed/orders.ts'
import { flightsOf, heldBy, type Standing, type TicketRequest, type Tickets } from './tickets.ts'

export type FlightOrder = Order<Tickets>

addPreview(NoticeSubject.flight, () => ({ title: '机票' }))

export function changeTickets(order: FlightOrder, tickets: Partial<Tickets>, state: Partial<Order> = {}): void {
  orders.change(order, { ...state, details: { ...order.details, ...tickets } })
}

const openBillOf = ({ details }: FlightOrder) =>
  details.status === Ticketing.rebookingApproved ? details.rebooking?.bill : undefined

/** What becomes of the tickets when the open refund or rebooking is given up: they are as before it was asked for. */
export const standingBefore = ({ before }: Tickets): Standing & Pick<Tickets, 'before'> => ({
  status: Ticketing.issued,
  refund: undefined,
  rebooking: undefined,
  ...before,
  before: undefined,
})

/** Nobody has paid for the rebooking, so the old tickets hold again. `amount` is what the order had cost before. */
function dropRebooking(order: FlightOrder, amount: number): void {
  changeTickets(order, standingBefore(order.details), { status: PaymentStatus.paid, amount })
  lapseAttempts(order.order_id)
}

const REFUNDS: number[] = [Ticketing.refundAsked, Ticketing.refunding, Ticketing.refunded]

export const flightOrders = sell<Tickets>(ProductType.flight, {
  ownTable: 'steps and refunds',

  describe({ title, details }) {
    const { status, search, passengers, username, phone } = details
    const { fromSegments, retSegments } = details.routing
    const flown = heldBy(details).map(({ flights }) => flights)
    const parties = partiesOf(flightsOf(details), flown).map((party) => ({
      names: party.passengers.flatMap((place) => passengers[place]?.name ?? []),
      routing: party.routing,
    }))
    return {
      title,
      product_info: {
        fromCityName: search.fromCityName,
        toCityName: search.toCityName,
        tripType: retSegments?.length ? 2 : 1,
        routing: parties[0]?.routing ?? { fromSegments, retSegments },
        parties: parties.some(({ names }) => names.length < passengers.length) ? parties : null,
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
    const { price = 0, fee = 0 } = order.details.rebookingCost ?? {}
    const rebookingCost = { price: addAmounts(price, bill.price), fee: addAmounts(fee, bill.fee) }
    changeTickets(
      order,
      { status: Ticketing.rebookingPaid, rebookingCost },
      { ...sums, success_time: bill.success_time },
    )
  },

  released(order) {
    const bill = openBillOf(order)
    if (bill) dropRebooking(order, bill.amount)
    else releaseSeats(order.order_id)
  },

  hasOwnRefund: ({ details }) => REFUNDS.includes(details.status) || details.refunded !== undefined,

  // The order keeps all its money: tickets are refunded through their airline, not by the rules for other orders.
  charge: ({ amount }) => amount,
})

flightOrders.seed(seededFlightOrders)

function describeInfo(order: FlightOrder): Whole<FlightOrderDetail>['info'] {
  const { status, username, phone, email, issued_at = '', rebooking, rebookingCost, refunded } = order.details
  const bill = openBillOf(order)
  // While a rebooking waits for its money, the order's amount is that of the rebooking, and its total is still the old one.
  const amount = bill ? addAmounts(bill.amount, order.amount) : order.amount
  const total = bill ? addAmounts(order.total, order.amount) : order.total
  const cost = bill ?? rebookingCost ?? rebooking?.bill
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
    disAmount: formatFixed(total),
    realAmount: formatFixed(wasPaid(order) ? amount : 0),
    refund_price: formatFixed(stageOf(order) === 'refunded' ? (order.refund?.fee ?? amount) : refunded),
    rebook_price: formatFixed(cost?.price),
    handling_fee: formatFixed(cost?.fee),
    rebooked_before: formatFixed(bill && addAmounts(rebookingCost?.price, rebookingCost?.fee)),
    passengers: listPassengers(order),
  }
}

function listPassengers({ details }: FlightOrder) {
  const held = heldBy(details)
  return details.passengers.map(({ name, phone, cardType, cardNum, age_type }, place) => ({
    name,
    phone,
    cardType,
    cardNum,
    age_type,
    ageType: age_type,
    ticketNo: details.ticketNos?.[place] ?? '',
    flights: [...(held[place]?.flights ?? [])],
    wasRefunded: held[place]?.wasRefunded ?? false,
    wasRebooked: held[place]?.newTicketNo !== undefined,
  }))
}

const describeRequest = ({ phone, assets, passengers }: TicketRequest) => ({
  phone,
  assets: JSON.stringify(assets),
  passenger_index: [...passengers],
})

const describeRefund = (refund: Tickets['refund']): Whole<FlightOrderDetail>['refund'] =>
  refund
    ? {
        ...describeRequest(refund),
        caption: refund.caption,
        refund: refund.reason,
        segments_index: [...refund.segments],
      }
    : null

/** The last rebooking. Its list of passengers also has those who were rebooked earlier. */
function describeRebooking(tickets: Tickets): Whole<FlightOrderDetail>['rebook'] {
  if (!tickets.rebooking) return null
  const { caption, reason, type, search, routing } = tickets.rebooking
  const passengers = heldBy(tickets).flatMap(({ newTicketNo }, index) =>
    newTicketNo || tickets.rebooking?.passengers.includes(index) ? { index, new_ticket_no: newTicketNo ?? '' } : [],
  )
  return { ...describeRequest(tickets.rebooking), instructions: caption, reason, type, search, routing, passengers }
}

function flightText({ flightNumber, depTime, fromAirport, reachAirport }: Whole<FlightSegment>): string {
  const way = `${fromAirport}→${reachAirport}`.replace(/国际|机场/g, '')
  return `${flightDate(depTime)} ${flightClock(depTime)} ${way} ${flightNumber}`
}

/** The passengers who still fly, with their documents, and their flights: as lines to read. */
export function flownLines({ details }: FlightOrder): Whole<OrderedFact>[] {
  const held = heldBy(details)
  const flown = flightsOf(details).filter((_, place) => held.some(({ flights }) => flights.includes(place)))
  const flying = details.passengers.filter((_, who) => held[who]?.flights.length)
  return [
    ...flying.flatMap(({ name, cardType, cardNum }) => says('乘机人', `${name} ${cardNameOf(cardType)} ${cardNum}`)),
    ...flown.flatMap((flight) => says('航班', flightText(flight))),
  ]
}

/** The request for a refund or a rebooking that is open or was refused. */
export function requestOf({ details: { status, refund, rebooking } }: FlightOrder) {
  if (status >= Ticketing.rebookingAsked) return status < Ticketing.rebooked ? rebooking : undefined
  return status >= Ticketing.refundAsked && status <= Ticketing.refunding ? refund : undefined
}

/** What that request asks for, as lines to read. */
export function linesOf(order: FlightOrder): Whole<OrderedFact>[] {
  const request = requestOf(order)
  if (!request) return []
  const isRefund = 'segments' in request
  const flights = isRefund
    ? flightsOf(order.details).filter((_, place) => request.segments.includes(place))
    : flightsOf(request)
  const names = request.passengers.flatMap((place) => order.details.passengers[place]?.name ?? [])
  return [
    ...says(isRefund ? '退票乘机人' : '改签乘机人', names.join('、')),
    ...flights.flatMap((flight) => says(isRefund ? '退票航班' : '新航班', flightText(flight))),
    ...says('原因', request.reason),
  ]
}

export const endpoints: Endpoints = {
  'GET /flight/order/detail': ({ account, text, number }): AnswerTo<typeof api.planeOrderInfo> => {
    const order = flightOrders.own(account, text('order_number'))
    const { search, routing } = order.details
    const refund = heldBy(order.details)[number('passenger', -1)]?.refund ?? order.details.refund
    return {
      info: describeInfo(order),
      search,
      productInfo: { routing },
      flights: [...flightsOf(order.details)],
      lines: linesOf(order),
      detail: { orderDetail: { passengers: order.success_time ? listPassengers(order) : [] } },
      refund: number('refund', 0) ? describeRefund(refund) : null,
      rebook: number('rebook', 0) ? describeRebooking(order.details) : null,
    }
  },

  'POST /flight/order/pay': (call): AnswerTo<typeof api.planeRebook> => {
    const order = flightOrders.own(call.account, call.text('order_number'))
    return openBillOf(order) ? startPayment(call, order) : refuse('没有待支付的改签')
  },
}
