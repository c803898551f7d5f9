import { isStillSeen, seeState } from '@/app/state/seenStates'
import type { CustomOrder } from '@/service/api/custom-trip'

const keyOf = ({ id }: CustomOrder) => `trip ${id}`

/** The list of all orders has other states for trips, so even the first one seen can be new to it. */
export function seeTrip(trip: CustomOrder, isListed = false): void {
  seeState(keyOf(trip), trip.status, { isElsewhere: !isListed })
}

/** Whether a button that was offered for a trip still fits it. */
export const isStillSo = (trip: CustomOrder): Promise<boolean> => isStillSeen(keyOf(trip), trip.status)
