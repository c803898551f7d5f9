import type { PictureName } from '../../base/pictureNames.ts'

/** Where the subject of an upright picture lies, in percent from its top: a wide card shows only a strip of it. */
const focus: Partial<Record<PictureName, number>> = {
  'aurora-red-cabin': 76,
  'balloons-rock-towers': 22,
  'bamboo-path-red-umbrella': 72,
  'cable-car-clouds': 78,
  'camp-under-stars': 84,
  'castle-cherry-blossom': 30,
  'coffee-terrace-volcano': 84,
  'coral-garden-turtle': 45,
  'elephants-river-sunset': 70,
  'emerald-bay-longtail': 78,
  'fjord-viewpoint-ship': 70,
  'floating-market-boats': 40,
  'golden-temple-hill': 45,
  'jungle-hanging-bridge': 74,
  'jungle-waterfall': 45,
  'karst-river-raft-dawn': 80,
  'lagoon-stilt-huts': 48,
  'lighthouse-cape': 25,
  'night-harbour-junk': 78,
  'night-market-tents': 50,
  'old-town-canal-dusk': 45,
  'prawn-soup-table': 30,
  'rice-terraces-morning': 55,
  'sea-cave-longtail': 74,
  'sea-view-room': 30,
  'snow-hot-spring': 78,
  'snow-peak-lake': 80,
  'sunset-palm-swing': 76,
  'surf-beach-boards': 72,
  'tea-hills-mist': 76,
  'tulip-field-windmill': 26,
  'water-town-stone-bridge': 84,
  'white-village-blue-sea': 70,
}

const USUAL_FOCUS = 62

export const focusOf = (picture: PictureName | undefined): number => (picture && focus[picture]) ?? USUAL_FOCUS
