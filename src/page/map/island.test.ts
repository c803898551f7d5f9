import { expect, test } from 'vitest'
import type { Position } from '@/util/place/gps'
import { detailAt, isOnIsland, NORTH_EAST, SOUTH_WEST, shownAt } from './island'

test.each([
  [12, ['full', 'full', 'full', 'full', 'full']],
  [14, [undefined, 'reduced', 'full', 'full', 'full']],
  [17, [undefined, undefined, undefined, undefined, 'reduced']],
  [18, [undefined, undefined, undefined, undefined, undefined]],
])('level %i from the farthest zoom to the closest', (hierarchy, details) => {
  expect([11, 12, 13, 14, 15].map((zoom) => detailAt(zoom, { hierarchy }))).toEqual(details)
})

test.each<[Position, boolean]>([
  [NORTH_EAST, true],
  [SOUTH_WEST, true],
  [[8.22, 98.3], false],
  [[7.9, 98.19], false],
])('%o is on the island: %s', (position, isOn) => {
  expect(isOnIsland(position)).toBe(isOn)
})

test('the keys of a point are read crosswise, and a record without a point is left out', () => {
  const shown = shownAt(11, [{ hand_lng: '', hand_lat: 98.3 }, {}, { hand_lng: '7.9', hand_lat: 98.3 }])
  expect(shown).toMatchObject([{ key: 2, position: [7.9, 98.3] }])
})
