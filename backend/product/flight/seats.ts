import type { FlightSegment } from '../../../src/service/api/flight.ts'
import { collection } from '../../base/store.ts'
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
