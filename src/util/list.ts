/** Shuffles a list a little: each step takes the first or the last of the rest. */
export function randomList<T>(items: readonly T[]): T[] {
  return mix(items, () => false)
}

/** Shuffles a list a little, but pinned items at its head stay there in their order. */
export function randomTopList<T extends { readonly is_top?: unknown }>(items: readonly T[]): T[] {
  return mix(items, (item) => item.is_top === 1)
}

function mix<T>(items: readonly T[], isPinned: (item: T) => boolean): T[] {
  const mixed: T[] = []
  const rest = [...items]
  while (rest.length > 0) {
    const takesFirst = rest.slice(0, 1).some(isPinned) || Math.random() < 0.5
    mixed.push(...rest.splice(takesFirst ? 0 : -1, 1))
  }
  return mixed
}

/** What is chosen after a tap on `item`: without it if it was chosen, or else with it at the end. */
export const toggled = <Item>(chosen: readonly Item[], item: Item): Item[] =>
  chosen.includes(item) ? chosen.filter((other) => other !== item) : [...chosen, item]

/** Where the back end has no record, it may send an empty list. */
export const recordIn = <Data extends object>(answer: Data | never[] | null | undefined): Data | undefined =>
  Array.isArray(answer) ? undefined : (answer ?? undefined)
