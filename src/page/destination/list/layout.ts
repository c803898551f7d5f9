const AREAS_AT_ONCE = 4

/**
 * The destinations that are shown as tiles. The first tile is large. Two small ones stand beside it if there are at
 * least four destinations, and three more below if there are six.
 */
export function tilesOf<Area>(areas: readonly Area[]): Area[] {
  if (areas.length > 5) return areas.slice(0, 6)
  return areas.slice(0, areas.length > 3 ? 3 : 1)
}

export const hasTurns = (areas: readonly unknown[]) => areas.length > AREAS_AT_ONCE

/** The areas that a country shows after `turn` taps on "换一换": four at a time, in a circle. */
export function areasAtTurn<Area>(areas: readonly Area[], turn: number): Area[] {
  const first = (turn * AREAS_AT_ONCE) % (Math.ceil(areas.length / AREAS_AT_ONCE) * AREAS_AT_ONCE)
  return areas.slice(first, first + AREAS_AT_ONCE)
}
