import { navigator } from '@/navigation/Navigator'
import { placeIn } from '@/ui/placeIn'
import SegmentPanel from './SegmentPanel.vue'
import { directionsOf, type Trip } from './trip'

/** Unfolds the flights of a trip over the card that sums it up. */
export function showSegments(trip: Trip, card: Element | null | undefined): void {
  const screen = card?.closest('.entry')
  if (!card || !screen) return
  void navigator.dialog(SegmentPanel, { directions: directionsOf(trip), top: placeIn(screen, card).top })
}
