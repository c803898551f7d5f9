import type { FlightOffer, TripSummary } from '../../../src/service/api/flight.ts'
import type { Legs } from '../../../src/service/model/kinds.ts'
import type { Whole } from '../../base/endpoint.ts'
import type { Order } from '../../order/store.ts'
import type { BookedPassenger } from './passengers.ts'

/** What a traveller says when asking for a refund or another flight. */
export interface Wish {
  readonly reason: string
  readonly caption: string
  readonly phone: string
  readonly assets: readonly string[]
  /** Places among the order's passengers. */
  readonly passengers: readonly number[]
}

export interface Rebooking extends Wish {
  readonly type: Legs
  readonly search: Whole<TripSummary>
  readonly routing: Whole<FlightOffer>
  /** Once it is accepted: what it costs, and how the order was paid before it asked for money again. */
  readonly bill?: { readonly price: number; readonly fee: number } & Pick<Order, 'amount' | 'success_time'>
  /** In the order of its passengers. */
  readonly ticketNos?: readonly string[]
}

export interface Tickets {
  readonly search: Whole<TripSummary>
  readonly routing: Whole<FlightOffer>
  readonly passengers: readonly BookedPassenger[]
  /** Their progress. */
  readonly status: number
  readonly username: string
  readonly phone: string
  readonly email: string
  /** In the order of the passengers; the two of a return trip are joined by "/". */
  readonly ticketNos?: readonly string[]
  readonly issued_at?: string
  readonly refund?: Wish & { readonly segments: readonly number[] }
  readonly rebooking?: Rebooking
}
