/** Mixes a list a little: every step takes what is first or last among the rest. */
export function randomList<T>(items: readonly T[]): T[] {
  return mix(items, () => false)
}

/** The same, but pinned items at the head stay there in their order. */
export function randomTopList<T extends { readonly is_top?: unknown }>(items: readonly T[]): T[] {
  return mix(items, (item) => item.is_top === 1)
}

function mix<T>(items: readonly T[], isPinned: (item: T) => boolean): T[] {
  const mixed: T[] = []
  let first = 0
  let end = items.length
  while (first < end) {
    const takesFirst = isPinned(items[first] as T) || Math.random() < 0.5
    mixed.push(items[takesFirst ? first++ : --end] as T)
  }
  return mixed
}

/** Where the back end has no record, it may answer an empty list. */
export const recordIn = <Data extends object>(answer: Data | never[] | null | undefined): Data | undefined =>
  Array.isArray(answer) ? undefined : (answer ?? undefined)
