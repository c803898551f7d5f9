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

/** Passengers of an order who take the same flights. `passengers` has their positions in the order's list. */
export interface FlyingParty<Flight> {
  readonly passengers: number[]
  readonly routing: { fromSegments: Flight[]; retSegments: Flight[] }
}

/**
 * Groups passengers by the flights that they take, the latest rebooking first. `flown`: for each passenger, the positions
 * of their flights in `flights`.
 */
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
