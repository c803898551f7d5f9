import type { FlightOffer, OrderedFlight, Routing, TripSummary } from '../../../src/service/api/flight.ts'
import { Legs } from '../../../src/service/model/kinds.ts'
import { isAdult } from '../../../src/util/flight/flightFare.ts'
import type { Whole } from '../../base/endpoint.ts'
import type { Order } from '../../order/store.ts'
import type { BookedPassenger } from './passengers.ts'
import { isReplaced } from './requestRules.ts'

/** What a traveller says when asking for a refund or another flight. */
export interface TicketRequest {
  readonly reason: string
  readonly caption: string
  readonly phone: string
  readonly assets: readonly string[]
  /** Places among the order's passengers. */
  readonly passengers: readonly number[]
}

export interface Rebooking extends TicketRequest {
  readonly type: Legs
  readonly search: Whole<TripSummary>
  readonly routing: Whole<FlightOffer>
  /** Once it is accepted: what it costs, and how the order was paid before it asked for money again. */
  readonly bill?: Cost & Pick<Order, 'amount' | 'success_time'>
}

interface Refund extends TicketRequest {
  /** Places among the order's flights. */
  readonly segments: readonly number[]
}

/** A rebooking costs the difference of the fares, and a fee. */
interface Cost {
  readonly price: number
  readonly fee: number
}

/** What a passenger has since some tickets were given back or rebooked. */
interface Held {
  /** The places of the flights that are still theirs, in order. */
  readonly flights: readonly number[]
  readonly wasRefunded?: boolean
  /** The last request by which they gave back flights. */
  readonly refund?: Refund
  readonly newTicketNo?: string
}

export interface Tickets {
  readonly search: Whole<TripSummary>
  readonly routing: Whole<FlightOffer>
  readonly passengers: readonly BookedPassenger[]
  /** How far the tickets have come, as a `Ticketing`. */
  readonly status: number
  readonly username: string
  readonly phone: string
  readonly email: string
  /** In the order of the passengers; the two of a return trip are joined by "/". */
  readonly ticketNos?: readonly string[]
  readonly issued_at?: string
  /** The last request of each kind. */
  readonly refund?: Refund
  readonly rebooking?: Rebooking
  /** What holds again once the open request is withdrawn. */
  readonly before?: Standing
  /** Only once somebody no longer flies as booked: all flights, and what each passenger has. */
  readonly flights?: readonly Whole<OrderedFlight>[]
  readonly held?: readonly Held[]
  /** The yuan that came back so far, and what all rebookings cost. */
  readonly refunded?: number
  readonly rebookingCost?: Cost
}

export type Standing = Pick<Tickets, 'status' | 'refund' | 'rebooking'>

const asFlights = ({ fromSegments, retSegments }: Whole<Routing>): Whole<OrderedFlight>[] => [
  ...(fromSegments ?? []).map((segment) => ({ ...segment, isBack: false })),
  ...(retSegments ?? []).map((segment) => ({ ...segment, isBack: true })),
]

export const flightsOf = ({ flights, routing }: Pick<Tickets, 'flights' | 'routing'>) => flights ?? asFlights(routing)

export const heldBy = (tickets: Tickets): readonly Held[] =>
  tickets.held ?? tickets.passengers.map(() => ({ flights: flightsOf(tickets).map((_, place) => place) }))

/** Whether a refund takes a flight from this passenger. */
const givesBack = ({ passengers, segments }: Refund, who: number, { flights }: Held) =>
  passengers.includes(who) && flights.some((place) => segments.includes(place))

export function giveBack(tickets: Tickets, refund: Refund): Pick<Tickets, 'held'> {
  const keep = ({ flights }: Held) => flights.filter((place) => !refund.segments.includes(place))
  return {
    held: heldBy(tickets).map((held, who) =>
      givesBack(refund, who, held) ? { ...held, flights: keep(held), wasRefunded: true, refund } : held,
    ),
  }
}

/** For each passenger, whether they are an adult, and the flights that they still have. */
export const partyOf = (tickets: Tickets) =>
  heldBy(tickets).map(({ flights }, who) => ({ isAdult: isAdult(tickets.passengers[who] ?? {}), flights }))

/** A passenger can be rebooked once, and only if they still have all the flights that the new ones replace. */
export function canRebook(tickets: Tickets, who: number, type: Legs): boolean {
  const { flights = [], newTicketNo } = heldBy(tickets)[who] ?? {}
  const isKept = (place: number) => flights.includes(place)
  return !newTicketNo && asFlights(tickets.routing).every((flight, place) => !isReplaced(flight, type) || isKept(place))
}

/** `ticketNos` has a number for each of the order's passengers. */
export function exchange(
  tickets: Tickets,
  { type, routing, passengers }: Rebooking,
  ticketNos: readonly string[],
): Pick<Tickets, 'flights' | 'held'> {
  const old = flightsOf(tickets)
  const added = asFlights(type === Legs.back ? { fromSegments: null, retSegments: routing.fromSegments } : routing)
  const flights = [...old, ...added]
  const given = flights.flatMap((flight, place) => (place >= old.length || !isReplaced(flight, type) ? place : []))
  const held = heldBy(tickets).map((one, who) => {
    const newTicketNo = passengers.includes(who) && ticketNos[who]
    const isStillTheirs = (place: number) => place >= old.length || one.flights.includes(place)
    return newTicketNo ? { ...one, flights: given.filter(isStillTheirs), newTicketNo } : one
  })
  return { flights, held }
}
