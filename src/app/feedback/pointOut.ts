import { nextTick } from 'vue'
import { ToastUtil } from './ToastUtil'

/** What names a part of a form. With `data-part` it goes by other words than those that it shows. */
const NAMED = '.entry:not([inert]) :is(label, h2, h3, h4, textarea, [data-part])'

/** What tells no part from the others: the word "choose", and all parts but the first of several. */
const VAGUE = /选择|[、，].*/gs

/** Says what is missing or wrong in the form on top, and brings the part that the words name first into view. */
export function pointOut(words: string): void {
  ToastUtil.showToast(words)
  // Tests without a browser come here too.
  if ('HTMLElement' in globalThis) void showPart(words.replace(VAGUE, ''))
}

async function showPart(words: string): Promise<void> {
  // A sheet over the form may just have closed.
  await nextTick()
  const { activeElement: focused } = document
  // An iPhone would leave the keyboard up, over half of the form.
  if (focused instanceof HTMLElement && focused.matches('input, textarea')) focused.blur()
  let most = 0
  let meant: HTMLElement | undefined
  for (const part of document.querySelectorAll<HTMLElement>(NAMED)) {
    const name = part.dataset.part || part.ariaLabel || part.textContent
    const likeness = pairsOf(name).filter((pair) => words.includes(pair)).length
    if (likeness > most) [most, meant] = [likeness, part]
  }
  meant?.scrollIntoView({ block: 'center', behavior: 'smooth' })
}

/** Most Chinese words have two characters. */
function pairsOf(name: string): string[] {
  const letters = name.replace(/[^\p{L}\d]/gu, '')
  return Array.from({ length: Math.max(letters.length - 1, 0) }, (_, at) => letters.slice(at, at + 2))
}
