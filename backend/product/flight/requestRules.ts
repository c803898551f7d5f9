import { Legs } from '../../../src/service/model/kinds.ts'
import { type Timed, waitBetween } from '../../../src/util/flight/flightTime.ts'

interface Flyer {
  readonly isAdult: boolean
  /** The flights that they take, by their places among the order's flights. */
  readonly flights?: readonly number[]
}

/** Whether each of these passengers takes at least one of these flights, and each flight is taken by one of them. */
export function areTheirs(party: readonly Flyer[], passengers: readonly number[], flights: readonly number[]): boolean {
  const held = passengers.map((who) => party[who]?.flights ?? [])
  return (
    held.every((places) => places.some((place) => flights.includes(place))) &&
    flights.every((place) => held.some((places) => places.includes(place)))
  )
}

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
