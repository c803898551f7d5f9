import { shortAirportName } from '@/booking/flight/route'
import type { FlightOrderDetail, FlightSegment } from '@/service/api/flight'
import { flightDate } from '@/util/flight/flightTime'
import { documentOf, type Passenger } from '../order/flightOrder'

/** A passenger or a flight to choose for a request, in two lines. */
export interface Tile {
  readonly title: string
  readonly beside?: string
  readonly line: string
  /** At the right. */
  readonly tag?: string
}

export const passengerTile = (passenger: Passenger): Tile => ({
  title: passenger.name ?? '',
  beside: passenger.phone,
  line: documentOf(passenger),
})

/** Places in the lists of the order's passengers and flights. */
export interface RefundChoice {
  readonly passengers: number[]
  readonly segments: number[]
}

/** Requests name a flight by its place in this list. */
export function segmentTiles({ flights, productInfo }: FlightOrderDetail): Tile[] {
  const tile = (tag: string) => (segment: FlightSegment) => ({
    title: `${shortAirportName(segment.fromAirport)}→${shortAirportName(segment.reachAirport)}`,
    line: `${segment.aviationName ?? ''}${segment.flightNumber ?? ''} ${flightDate(segment.depTime)}`,
    tag,
  })
  if (flights) return flights.map((flight) => tile(flight.isBack ? '返程' : '去程')(flight))
  const { fromSegments, retSegments } = productInfo?.routing ?? {}
  return [...(fromSegments ?? []).map(tile('去程')), ...(retSegments ?? []).map(tile('返程'))]
}
