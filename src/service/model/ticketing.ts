import { type Timed, waitBetween } from '../../util/flight/flightTime.ts'
import { Legs } from './kinds.ts'

/** How far the tickets of an order have come. */
export enum Ticketing {
  unpaid = 1,
  awaited = 3,
  issued = 4,
  failed = 5,
  refundAsked = 6,
  refundRefused = 7,
  refunding = 8,
  partlyRefunded = 9,
  refunded = 10,
  rebookingAsked = 11,
  rebookingRefused = 12,
  rebookingApproved = 13,
  rebookingPaid = 14,
  rebookingFailed = 15,
  rebooked = 16,
  rebookingUnpaid = 17,
  rebookingSettled = 18,
  flown = 20,
}

/** Some of an order's passengers, by their places, and what they fly. */
export interface FlyingParty<Flight> {
  readonly passengers: number[]
  readonly routing: { fromSegments: Flight[]; retSegments: Flight[] }
}

/** Who flies what, the newest flights first. `flown` has for each passenger the places of their flights, if any. */
export function partiesOf<Flight extends { readonly isBack: boolean }>(
  flights: readonly Flight[],
  flown: readonly (readonly number[])[],
): FlyingParty<Flight>[] {
  const journeys = [...new Map(flown.map((places) => [String(places), places])).values()]
  return journeys
    .filter((places) => places.length > 0)
    .toSorted((one, other) => Math.max(...other) - Math.max(...one))
    .map((places) => {
      const taken = flights.filter((_, place) => places.includes(place))
      return {
        passengers: flown.flatMap((own, who) => (String(own) === String(places) ? who : [])),
        routing: {
          fromSegments: taken.filter(({ isBack }) => !isBack),
          retSegments: taken.filter(({ isBack }) => isBack),
        },
      }
    })
}

interface Flyer {
  readonly isAdult: boolean
  /** By their places among the order's flights. */
  readonly flights?: readonly number[]
}

/** Whether each of these passengers takes one of these flights, and each flight one of them. */
export function areTheirs(party: readonly Flyer[], passengers: readonly number[], flights: readonly number[]): boolean {
  const held = passengers.map((who) => party[who]?.flights ?? [])
  return (
    held.every((places) => places.some((place) => flights.includes(place))) &&
    flights.every((place) => held.some((places) => places.includes(place)))
  )
}

export const CHILD_ALONE = '儿童须由成人陪同，请一起办理'

/** Whether a child would fly without an adult once these passengers no longer take these flights. */
export function leavesChildAlone(
  party: readonly Flyer[],
  passengers: readonly number[],
  flights: readonly number[],
): boolean {
  const left = party.map(({ isAdult, flights: own = [] }, who) => ({
    isAdult,
    flights: own.filter((place) => !(passengers.includes(who) && flights.includes(place))),
  }))
  const accompanied = left.flatMap((one) => (one.isAdult ? one.flights : []))
  return left.some((one) => one.flights.some((place) => !accompanied.includes(place)))
}

/** Whether a rebooking takes the place of a flight. */
export const isReplaced = ({ isBack }: { readonly isBack: boolean }, type: Legs): boolean =>
  type === Legs.both || isBack === (type === Legs.back)

/** The places of the flights that a rebooking replaces. */
export const replacedBy = (type: Legs, flights: readonly { readonly isBack: boolean }[]): number[] =>
  flights.flatMap((flight, place) => (isReplaced(flight, type) ? place : []))

/**
 * Whether the way back still begins after the way out has ended, once others take the place of one of them. `held` has for
 * each of their passengers the places of the flights that they have so far.
 */
export function staysInOrder(
  type: Legs,
  added: readonly Timed[] = [],
  flights: readonly (Timed & { readonly isBack: boolean })[],
  held: readonly (readonly number[])[],
): boolean {
  const isKept = (isBack: boolean, place: number) =>
    isBack === (type === Legs.out) && held.some((places) => places.includes(place))
  const kept = flights.filter(({ isBack }, place) => isKept(isBack, place))
  const [out, back] = type === Legs.back ? [kept, added] : [added, kept]
  return type === Legs.both || waitBetween(out.at(-1) ?? {}, back[0] ?? {}) >= 0
}
