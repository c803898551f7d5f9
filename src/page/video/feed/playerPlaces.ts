/**
 * The page of the feed on which each player stands: the shown page and its neighbours. When people turn a page, only
 * the player farthest behind moves, to the other end. The others keep what they have loaded.
 */
export function playerPlaces(shown: number, neighbours: number): number[] {
  const count = 2 * neighbours + 1
  const places = Array.from({ length: count }, (_, step) => shown - neighbours + step)
  return places.sort((one, other) => ((one + count) % count) - ((other + count) % count))
}
