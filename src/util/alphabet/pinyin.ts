// The dictionaries are large: import this only from the pages that need it.
import simplified from '@pinyin-pro/data/traditional'
import { pinyin } from 'pinyin-pro'

const SIMPLIFIED: Record<string, string> = simplified

/** Some characters are read differently as a family name: 单 is SHAN there, 曾 is ZENG. */
export type Reading = 'name' | 'word'

const simplify = (text: string) => Array.from(text, (character) => SIMPLIFIED[character] ?? character).join('')

/** The pinyin of each Chinese character, with YU for ü as in passports, and each other word: all in upper case. */
function syllables(text: string, reading: Reading): string[] {
  const surname = reading === 'name' ? 'head' : 'off'
  return pinyin(simplify(text), { type: 'array', toneType: 'none', nonZh: 'consecutive', v: 'yu', surname })
    .flatMap((piece) => piece.trim().split(/\s+/))
    .filter(Boolean)
    .map((piece) => piece.toUpperCase())
}

const DOUBLE_SURNAMES =
  /^(欧阳|上官|司马|司徒|司空|司寇|诸葛|东方|东郭|皇甫|尉迟|公孙|公冶|公羊|令狐|慕容|宇文|长孙|夏侯|轩辕|端木|南宫|西门|独孤|百里|呼延|申屠|太史|闻人|钟离|淳于|单于|澹台|濮阳|宗政|赫连|拓跋|万俟|鲜于|闾丘|仲孙|左丘|梁丘|即墨|达奚|纳兰|第五)./

export const hasChinese = (text: string) => /\p{Script=Han}/u.test(text)

/** As a passport has them: 欧阳娜娜 is OUYANG and NA NA, Emma Walker is WALKER and EMMA. */
export function spellName(name: string): { surname: string; given: string } {
  const pieces = syllables(name, 'name').filter((piece) => /\p{L}/u.test(piece))
  if (!hasChinese(name)) return { surname: pieces.pop() ?? '', given: pieces.join(' ') }
  const length = DOUBLE_SURNAMES.test(simplify(name)) ? 2 : 1
  return { surname: pieces.slice(0, length).join(''), given: pieces.slice(length).join(' ') }
}

/** Where a text stands in an index: under "A" to "Z", or under "#". */
export function indexLetter(text: string | null | undefined, reading: Reading = 'word'): string {
  return syllables(text ?? '', reading)[0]?.match(/^[A-Z]/)?.[0] ?? '#'
}
