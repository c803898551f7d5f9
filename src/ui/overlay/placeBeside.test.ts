import { expect, test } from 'vitest'
import { placeBeside } from './placeBeside'

const screen = { width: 375, height: 812 }

test.each([
  ['below, centred', 100, 300, 100, 'below', 'center', { side: 'below', left: 70, top: 324 }],
  ['above, at the end', 100, 300, 100, 'above', 'end', { side: 'above', left: 40, top: 236 }],
  ['kept from the edge', 330, 300, 100, 'below', 'start', { side: 'below', left: 269, top: 324 }],
  ['as wide as the screen', 20, 300, 375, 'below', 'start', { side: 'below', left: 0, top: 324 }],
  ['turned up at the bottom', 100, 760, 100, 'below', 'start', { side: 'above', left: 100, top: 696 }],
  ['turned down at the top', 100, 30, 100, 'above', 'start', { side: 'below', left: 100, top: 54 }],
] as const)('a panel %s', (_, left, top, width, side, align, place) => {
  const anchor = { left, top, width: 40, height: 20 }
  expect(placeBeside(anchor, { width, height: 60 }, screen, { side, align, gap: 4 })).toEqual(place)
})
