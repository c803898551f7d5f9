import type { FareRules, FlightOrderDetail, OrderPassenger, Routing } from '@/service/api/flight'
import { Legs } from '@/service/model/kinds'
import { partiesOf, Ticketing } from '@/service/model/ticketing'
import { cardNameOf } from '@/util/flight/flightDocument'
import { isAdult } from '@/util/flight/flightFare'
import type { Trip } from '../piece/trip'

export interface Passenger extends Omit<OrderPassenger, 'ageType' | 'age_type'> {
  readonly isAdult: boolean
}

/**
 * Requests name a passenger by their place in this list. It is the airline's list or, until the airline has sent one,
 * the list from the order.
 */
export function passengersOf({ detail, info }: FlightOrderDetail): Passenger[] {
  const listed = [detail?.orderDetail?.passengers, info?.passengers].find((list) => Array.isArray(list) && list.length)
  return (listed ?? []).map(({ ageType, age_type, ...one }) => ({
    ...one,
    isAdult: isAdult({ age_type: ageType ?? age_type }),
  }))
}

export const documentOf = ({ cardType, cardNum }: Passenger) => `${cardNameOf(cardType) ?? '护照'}: ${cardNum ?? ''}`

/** The new tickets after a rebooking, by the passengers' places in the order's list. */
export function newTicketsOf({ info, rebook }: FlightOrderDetail): Map<number, string> {
  const tickets = new Map<number, string>()
  for (const { index, new_ticket_no = '' } of rebook?.passengers ?? [])
    if (index !== undefined && (new_ticket_no || info?.status === Ticketing.rebooked)) tickets.set(index, new_ticket_no)
  return tickets
}

export const tripOf = ({ productInfo, search }: FlightOrderDetail): Trip => ({ routing: productInfo?.routing, search })

/**
 * For orders that don't tell who takes which flights: whoever has a new ticket takes the new flights, and the others
 * take those that were booked first.
 */
function partiesByTickets(order: FlightOrderDetail) {
  const tickets = newTicketsOf(order)
  const { routing: added, type } = order.rebook ?? {}
  if (!tickets.size || !added) return []
  const booked = order.productInfo?.routing
  const rebooked = {
    [Legs.out]: { ...booked, fromSegments: added.fromSegments },
    [Legs.back]: { ...booked, retSegments: added.fromSegments },
    [Legs.both]: added,
  }
  const party = (isRebooked: boolean, routing?: Routing) => ({
    passengers: passengersOf(order).flatMap((_, place) => (tickets.has(place) === isRebooked ? place : [])),
    routing,
  })
  return [party(true, rebooked[type ?? Legs.out]), party(false, booked)].filter(
    ({ passengers }) => passengers.length > 0,
  )
}

interface FlownTrip {
  readonly trip: Trip
  /** The places of those who take this trip. Their names are given only if others of the order take another trip. */
  readonly passengers: readonly number[]
  readonly names?: readonly string[]
}

/** The trips after all refunds and rebookings. If all tickets were given back, it is the trip that was booked. */
export function currentTripsOf(order: FlightOrderDetail): FlownTrip[] {
  const passengers = passengersOf(order)
  const parties = order.flights
    ? partiesOf(
        order.flights,
        passengers.map(({ flights = [] }) => flights),
      )
    : partiesByTickets(order)
  if (!parties.length) return [{ trip: tripOf(order), passengers: [] }]
  return parties.map(({ routing, passengers: places }) => {
    const [fromDate, retDate] = [routing?.fromSegments, routing?.retSegments].map((segments) =>
      segments?.[0]?.depTime?.slice(0, 8),
    )
    return {
      trip: { routing, search: { ...order.search, fromDate, retDate } },
      passengers: places,
      names: places.length < passengers.length ? places.map((place) => passengers[place]?.name ?? '') : undefined,
    }
  })
}

/** Fare rules, by a label that says for which flights they hold. */
export type OrderRules = Readonly<Record<string, FareRules | null | undefined>>

/**
 * The fare rules for the tickets in use. After a rebooking these are the new rules, and also the old ones if somebody
 * still takes one of the old flights.
 */
export function currentRulesOf(order: FlightOrderDetail): OrderRules {
  const booked = order.productInfo?.routing ?? {}
  const rebooked = newTicketsOf(order).size > 0 && order.rebook?.routing
  if (!rebooked) return { 原航班: booked.rule }
  const count = (booked.fromSegments?.length ?? 0) + (booked.retSegments?.length ?? 0)
  const isUsed = passengersOf(order).some(({ flights = [0] }) => flights.some((place) => place < count))
  return { 改签后的航班: rebooked.rule, ...(isUsed && { 原航班: booked.rule }) }
}
