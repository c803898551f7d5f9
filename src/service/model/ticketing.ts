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

interface Ways<Segments> {
  readonly fromSegments?: Segments
  readonly retSegments?: Segments
}

interface Rebooked<Segments> {
  readonly type?: Legs
  readonly routing?: Ways<Segments>
  /** Their places among the order's passengers. */
  readonly passengers: readonly number[]
}

/** Some of an order's passengers, and what they fly. */
export interface FlyingParty<Segments> {
  readonly names: readonly string[]
  readonly routing: Ways<Segments>
}

/** The new flights may take the place of one way only. */
function replaceWays<Segments>(booked: Ways<Segments>, { type, routing }: Rebooked<Segments>): Ways<Segments> {
  if (type === Legs.back) return { fromSegments: booked.fromSegments, retSegments: routing?.fromSegments }
  return { fromSegments: routing?.fromSegments, retSegments: (type === Legs.both ? routing : booked)?.retSegments }
}

/** Who flies what. When some have new tickets, the others may still have their old ones. */
export function partiesOf<Segments>(
  names: readonly string[],
  booked: Ways<Segments>,
  rebooked?: Rebooked<Segments>,
): FlyingParty<Segments>[] {
  if (!rebooked?.passengers.length) return [{ names, routing: booked }]
  const namesWhere = (wasRebooked: boolean) =>
    names.filter((_, place) => rebooked.passengers.includes(place) === wasRebooked)
  return [
    { names: namesWhere(true), routing: replaceWays(booked, rebooked) },
    { names: namesWhere(false), routing: booked },
  ].filter((party) => party.names.length > 0)
}
