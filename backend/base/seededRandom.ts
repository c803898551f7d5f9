/** A whole number below `count` that looks random, and is the same for the same number and purpose. */
export function seededRandom(number: number, purpose: string, count: number): number {
  let mixed = number
  for (const letter of purpose) mixed = Math.imul(mixed ^ (mixed >>> 13) ^ letter.charCodeAt(0), 0x5bd1e995)
  return (mixed >>> 8) % count
}

/** Whole seconds below `span`, both in milliseconds, so that seeded times aren't all on the minute. */
export const jitter = (number: number, purpose: string, span: number): number =>
  seededRandom(number, purpose, span / 1000) * 1000

/** An item by its index, which wraps around. */
export function nth<Item>(items: readonly Item[], place: number): Item {
  const item = items[place % items.length]
  if (item === undefined) throw new Error('Nothing to choose from')
  return item
}

/** Counts through the accounts that write: the seeded ones after the first. */
export const authorAt = (place: number): number => 2 + (place % 12)
