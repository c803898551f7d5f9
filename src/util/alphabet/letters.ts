export interface LetterGroup<Item> {
  readonly letter: string
  readonly items: readonly Item[]
}

const ALPHABET = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ']

export const INDEX_LETTERS = [...ALPHABET, '#']

/** The letters that occur, in order, "#" last unless asked otherwise. Within a letter the items keep their order. */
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
