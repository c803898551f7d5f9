// The dictionaries are large: import this only from the pages that need it.
import simplified from '@pinyin-pro/data/traditional'
import { pinyin } from 'pinyin-pro'

const SIMPLIFIED: Record<string, string> = simplified

/** Some characters are read differently as a family name: 单 is SHAN there, 曾 is ZENG. */
export type Reading = 'name' | 'word'

/** One upper-case piece per character. What isn't Chinese, or has no known reading, stays as it is. */
export function syllables(text: string, reading: Reading): string[] {
  const plain = Array.from(text, (character) => SIMPLIFIED[character] ?? character).join('')
  const surname = reading === 'name' ? 'head' : 'off'
  return pinyin(plain, { type: 'array', toneType: 'none', v: true, surname }).map((piece) => piece.toUpperCase())
}

/** Where a text stands in an index: under "A" to "Z", or under "#". */
export function indexLetter(text: string | null | undefined, reading: Reading = 'word'): string {
  return syllables(text ?? '', reading)[0]?.match(/^[A-Z]/)?.[0] ?? '#'
}
