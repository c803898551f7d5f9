import { nextTick } from 'vue'
import { ToastUtil } from './ToastUtil'

/** The parts of the form on top that `pointOut` can find: labels and headings by their text, others by their `data-part`. */
const PARTS = '.entry:not([inert]) :is(label, h2, h3, [data-part])'

/** A label may have several names, with signs, blanks or English hints between them. */
const namesOf = ({ dataset, textContent }: HTMLElement) => (dataset.part || textContent).split(/[^\p{Script=Han}\d]+/u)

/** Says what is missing or wrong in the form on top, and brings the part with the longest name in these words into view. */
export function pointOut(words: string): void {
  ToastUtil.showToast(words)
  // Tests without a browser come here too.
  if ('HTMLElement' in globalThis) void showPart(words)
}

async function showPart(words: string): Promise<void> {
  // A sheet over the form may just have closed. Until the next tick, the form is still `inert` and isn't found.
  await nextTick()
  const { activeElement: focused } = document
  // An iPhone would leave the keyboard up, over half of the form.
  if (focused instanceof HTMLElement && focused.matches('input, textarea')) focused.blur()
  let longest = ''
  let meant: HTMLElement | undefined
  for (const part of document.querySelectorAll<HTMLElement>(PARTS))
    for (const name of namesOf(part))
      if (name.length > longest.length && words.includes(name)) [longest, meant] = [name, part]
  meant?.scrollIntoView({ block: 'center', behavior: 'smooth' })
}
