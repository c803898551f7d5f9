import { navigator } from '@/navigation/Navigator'
import type { DestinationCard } from '@/service/api/destination'
import { RecentList } from './RecentList'

/** The destinations that were opened from the lists of destinations, the latest first. */
export const visitedDestinations = RecentList.ofRecords<DestinationCard>('destMoreHistory', ({ id }) => id, {
  limit: Number.POSITIVE_INFINITY,
})

/** Opens a destination's page, and remembers it. */
export function visitDestination(area: DestinationCard): void {
  visitedDestinations.add(area)
  void navigator.open('/destInfo', area.id)
}
