export interface LetterGroup<Item> {
  readonly letter: string
  readonly items: readonly Item[]
}

const ALPHABET = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ']

export const INDEX_LETTERS = [...ALPHABET, '#']

/**
 * Items under their first letter, in the order of the alphabet. Under a letter they keep the order in which they came. Those
 * without one are under "#", at the end by default.
 */
export function groupByLetter<Item>(
  items: readonly Item[],
  letterOf: (item: Item) => string,
  { othersFirst = false } = {},
): LetterGroup<Item>[] {
  const letters = items.map(letterOf).map((letter) => (ALPHABET.includes(letter) ? letter : '#'))
  return (othersFirst ? ['#', ...ALPHABET] : INDEX_LETTERS)
    .map((letter) => ({ letter, items: items.filter((_, place) => letters[place] === letter) }))
    .filter((group) => group.items.length > 0)
}
