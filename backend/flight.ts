/*
 * Sells flight tickets through the shared order code and takes the payment for a rebooking. The
 * status in an order's details decides both what may be paid here and what a payment leads to.
 */
import type { Routing } from '../src/service/api/flight.ts'
import { ProductType } from '../src/service/kinds.ts'
import type * as api from '../src/service/MainService.ts'
import { type AnswerTo, type Endpoints, refuse } from './base/endpoint.ts'
import { startPayment } from './order/payment.ts'
import { sell } from './order/sell.ts'
import { orders } from './order/store.ts'
import { seededFlightOrders } from './seed/order/flights.ts'

export interface Tickets {
  readonly fromCityName: string
  readonly toCityName: string
  readonly routing: Routing
  /** How far they have come. */
  readonly status: number
  readonly username: string
  readonly phone: string
}

const Ticketing = { awaited: 3, rebookingApproved: 13, rebookingPaid: 18 } as const

const flightOrders = sell<Tickets>(ProductType.flight, {
  describe: ({ title, details: { status, ...tickets } }) => ({
    title,
    product_info: { ...tickets, tripType: tickets.routing.retSegments?.length ? 2 : 1 },
    flight_info: { status },
  }),

  paid(order) {
    // A payment means two things: 13 turns into 18, as the rebooking is paid, and any other status
    // into 3.
    const status = order.details.status === Ticketing.rebookingApproved ? Ticketing.rebookingPaid : Ticketing.awaited
    // The details are replaced as a whole, so the old ones are spread in to keep route and
    // contact.
    orders.change(order, { details: { ...order.details, status } })
  },

  // Tickets are given back to their airline, not as an order is.
  charge: ({ amount }) => amount,
})

flightOrders.seed(seededFlightOrders)

export const endpoints: Endpoints = {
  'POST /flight/order/pay': (call): AnswerTo<typeof api.planeRebook> => {
    const order = flightOrders.own(call.account, call.text('order_number'))
    // Only an approved rebooking gets past here; an order in any other status is refused.
    if (order.details.status !== Ticketing.rebookingApproved) refuse('没有待支付的改签')
    return startPayment(call, order)
  },
}
