import type { FareRules, FlightOrderDetail, OrderPassenger, Routing } from '@/service/api/flight'
import { partiesOf, Ticketing } from '@/service/model/ticketing'
import { cardNameOf } from '@/util/flight/flightDocument'
import { isAdult } from '@/util/flight/flightFare'
import type { Trip } from '../piece/trip'

export interface Passenger extends Omit<OrderPassenger, 'ageType' | 'age_type'> {
  readonly isAdult: boolean
}

/** Requests name a passenger by the place in this list. The airline's list comes only after a while: until then, ours. */
export function passengersOf({ detail, info }: FlightOrderDetail): Passenger[] {
  const listed = [detail?.orderDetail?.passengers, info?.passengers].find((list) => Array.isArray(list) && list.length)
  return (listed ?? []).map(({ ageType, age_type, ...one }) => ({
    ...one,
    isAdult: isAdult({ age_type: ageType ?? age_type }),
  }))
}

export const documentOf = ({ cardType, cardNum }: Passenger) => `${cardNameOf(cardType) ?? '护照'}: ${cardNum ?? ''}`

/** The new tickets of a rebooking, by the passengers' places. */
export function newTicketsOf({ info, rebook }: FlightOrderDetail): Map<number, string> {
  const tickets = new Map<number, string>()
  for (const { index, new_ticket_no = '' } of rebook?.passengers ?? [])
    if (index !== undefined && (new_ticket_no || info?.status === Ticketing.rebooked)) tickets.set(index, new_ticket_no)
  return tickets
}

export const tripOf = ({ productInfo, search }: FlightOrderDetail): Trip => ({ routing: productInfo?.routing, search })

/** What is flown now. With their names where not all passengers fly the same. */
export function currentTripsOf(order: FlightOrderDetail): { trip: Trip; names?: readonly string[] }[] {
  const { rebook, productInfo, search } = order
  const names = passengersOf(order).map(({ name }) => name ?? '')
  const rebooked = rebook ? { ...rebook, passengers: [...newTicketsOf(order).keys()] } : undefined
  const parties = partiesOf(names, productInfo?.routing ?? {}, rebooked)
  return parties.map((party) => {
    const dayOf = (segments: Routing['fromSegments']) => segments?.[0]?.depTime?.slice(0, 8)
    const { fromSegments, retSegments } = party.routing
    const days = { fromDate: dayOf(fromSegments), retDate: dayOf(retSegments) }
    return {
      trip: { routing: party.routing, search: { ...search, ...days } },
      names: parties.length > 1 ? party.names : undefined,
    }
  })
}

const waysOf = ({ fromSegments, retSegments }: Routing) => [fromSegments, retSegments].filter((way) => way?.length)

/** Fare rules, by the flights that they hold for. */
export type OrderRules = Readonly<Record<string, FareRules | null | undefined>>

/** The rules of the tickets that are used now: the old ones too, where some of the old flights are still taken. */
export function currentRulesOf(order: FlightOrderDetail): OrderRules {
  const booked = order.productInfo?.routing ?? {}
  const rebooked = newTicketsOf(order).size > 0 && order.rebook?.routing
  if (!rebooked) return { 原航班: booked.rule }
  const flown = currentTripsOf(order).flatMap(({ trip }) => waysOf(trip.routing ?? {}))
  const isUsed = waysOf(booked).some((way) => flown.includes(way))
  return { 改签后的航班: rebooked.rule, ...(isUsed && { 原航班: booked.rule }) }
}
