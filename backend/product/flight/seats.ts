import type { FlightSegment } from '../../../src/service/api/flight.ts'
import type { Account } from '../../base/people.ts'
import { collection } from '../../base/store.ts'
import { type Order, orders } from '../../order/store.ts'
import { flightsOf, heldBy, type Tickets } from './tickets.ts'

interface Hold {
  readonly id: number
  readonly order_id: string
  readonly flight: string
  readonly seats: number
}

const holds = collection<Hold>('flightSeats')

type Segment = Pick<FlightSegment, 'flightNumber' | 'depAirport' | 'depTime'>

const nameOf = ({ flightNumber, depAirport, depTime }: Segment) => `${flightNumber} ${depAirport} ${depTime}`

export const seatsTaken = (segment: Segment): number =>
  holds.list({ flight: nameOf(segment) }).reduce((sum, { seats }) => sum + seats, 0)

/** The account's orders that keep seats on some of these flights. */
export const ordersHolding = (segments: readonly Segment[], { id }: Account): Order[] =>
  segments
    .flatMap((segment) => holds.list({ flight: nameOf(segment) }))
    .flatMap(({ order_id }) => orders.list({ order_id, user_id: id }))

export function releaseSeats(order_id: string): void {
  for (const hold of holds.list({ order_id })) holds.remove(hold)
}

/** The seats that an order's passengers need now, in place of those that it had. */
export function holdSeats(order_id: string, tickets: Tickets): void {
  releaseSeats(order_id)
  flightsOf(tickets).forEach((flight, place) => {
    const seats = heldBy(tickets).filter(({ flights }) => flights.includes(place)).length
    if (seats) holds.add({ order_id, flight: nameOf(flight), seats })
  })
}
