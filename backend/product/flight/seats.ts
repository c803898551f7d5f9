import type { FlightSegment, Routing } from '../../../src/service/api/flight.ts'
import type { Whole } from '../../base/endpoint.ts'
import { collection } from '../../base/store.ts'

interface Hold {
  readonly id: number
  readonly order_id: string
  readonly flight: string
  readonly seats: number
}

const holds = collection<Hold>('flightSeats')

type Segment = Pick<FlightSegment, 'flightNumber' | 'depAirport' | 'depTime'>

const nameOf = ({ flightNumber, depAirport, depTime }: Segment) => `${flightNumber} ${depAirport} ${depTime}`

export const segmentsOf = ({ fromSegments, retSegments }: Whole<Routing>): Whole<FlightSegment>[] => [
  ...(fromSegments ?? []),
  ...(retSegments ?? []),
]

export const seatsTaken = (segment: Segment): number =>
  holds.list({ flight: nameOf(segment) }).reduce((sum, { seats }) => sum + seats, 0)

export function holdSeats(order_id: string, routing: Whole<Routing>, seats: number): void {
  for (const segment of segmentsOf(routing)) holds.add({ order_id, flight: nameOf(segment), seats })
}

export function releaseSeats(order_id: string): void {
  for (const hold of holds.list({ order_id })) holds.remove(hold)
}

/** Some passengers leave some of the order's flights. */
export function releaseSomeSeats(order_id: string, segments: readonly Whole<FlightSegment>[], seats: number): void {
  for (const segment of segments) {
    const hold = holds.first({ order_id, flight: nameOf(segment) })
    if (hold) holds.change(hold, { seats: hold.seats - seats })
  }
}
