/*
 * Defines how flight orders are described, paid, released and charged, and takes the payment for
 * an approved rebooking. The status in the details links the steps: the endpoint demands
 * rebookingApproved, and paid then moves it on. Seats are held outside the order and found by its
 * order_id.
 */
import type { FlightOffer, TripSummary } from '../../src/service/api/flight.ts'
import { ProductType } from '../../src/service/kinds.ts'
import type * as api from '../../src/service/MainService.ts'
import { type AnswerTo, type Endpoints, refuse } from '../base/endpoint.ts'
import { startPayment } from '../order/payment.ts'
import { sell } from '../order/sell.ts'
import { orders } from '../order/store.ts'
import { seededFlightOrders } from '../seed/order/flights.ts'
import type { BookedPassenger } from './passengers.ts'
import { releaseSeats } from './seats.ts'

export interface Tickets {
  readonly search: TripSummary
  readonly routing: FlightOffer
  readonly passengers: readonly BookedPassenger[]
  /** How far they have come. */
  readonly status: number
  readonly username: string
  readonly phone: string
  readonly email: string
}

export const Ticketing = { unpaid: 1, awaited: 3, rebookingApproved: 13, rebookingPaid: 18 } as const

/**
 * Passengers and email stay out of the description, and of the search only the two cities are
 * shown. Return segments make tripType 2; an empty list counts as one way.
 */
export const flightOrders = sell<Tickets>(ProductType.flight, {
  describe: ({ title, details: { status, search, routing, username, phone } }) => ({
    title,
    product_info: {
      fromCityName: search.fromCityName,
      toCityName: search.toCityName,
      tripType: routing.retSegments?.length ? 2 : 1,
      routing,
      username,
      phone,
    },
    flight_info: { status },
  }),

  paid(order) {
    // Has to read the old status before the change, as it alone tells a rebooking's payment from
    // the first one.
    const status = order.details.status === Ticketing.rebookingApproved ? Ticketing.rebookingPaid : Ticketing.awaited
    orders.change(order, { details: { ...order.details, status } })
  },

  // Gives back the seats that are held under this order.
  released: ({ order_id }) => releaseSeats(order_id),

  // Tickets are given back to their airline, not as an order is.
  charge: ({ amount }) => amount,
})

flightOrders.seed(seededFlightOrders)

export const endpoints: Endpoints = {
  'POST /flight/order/pay': (call): AnswerTo<typeof api.planeRebook> => {
    const order = flightOrders.own(call.account, call.text('order_number'))
    if (order.details.status !== Ticketing.rebookingApproved) refuse('没有待支付的改签')
    return startPayment(call, order)
  },
}
