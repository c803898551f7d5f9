/**
 * The place in the feed of each player, with the shown one in their middle. When a page is turned, only the player that
 * was left farthest behind moves on, so the others keep what they have loaded.
 */
export function playerPlaces(shown: number, neighbours: number): number[] {
  const count = 2 * neighbours + 1
  const places = Array.from({ length: count }, (_, step) => shown - neighbours + step)
  return places.sort((one, other) => ((one + count) % count) - ((other + count) % count))
}
