import { navigator } from '@/navigation/Navigator'
import SegmentPanel from './SegmentPanel.vue'
import { directionsOf, type Trip } from './trip'

/** Unfolds the flights of a trip over the card that sums it up. */
export function showSegments(trip: Trip, card: Element | null | undefined): void {
  const screen = card?.closest('.entry')
  if (!card || !screen) return
  const top = card.getBoundingClientRect().top - screen.getBoundingClientRect().top
  void navigator.dialog(SegmentPanel, { directions: directionsOf(trip), top })
}
