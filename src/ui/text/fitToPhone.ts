/** Styles that suit a wide screen. On a phone they would cut off text, or break a price. */
const FOR_WIDE_SCREENS = [
  'min-width',
  'box-sizing',
  'word-break',
  'overflow-wrap',
  'flex-shrink',
  'grid-template-columns',
]

/** A margin such as -8px pushes the beginnings of lines out of sight. One in percent only takes back another shift. */
const NEGATIVE = /^-.*[^%]$/

/** In pixels. A smaller `max-width` suits phones as well: it is that of an icon, or of a code to scan. */
const SMALL_WIDTH = 200

/** Editors write on wide screens. Changes those parts of a style attribute that fitted only there. */
export function fitToPhone(part: HTMLElement): void {
  const { style } = part
  for (const name of FOR_WIDE_SCREENS) style.removeProperty(name)
  for (const side of ['margin-left', 'margin-right']) {
    if (NEGATIVE.test(style.getPropertyValue(side))) style.removeProperty(side)
  }
  const isSmall = Number.parseFloat(style.maxWidth) < SMALL_WIDTH
  if (!isSmall) style.removeProperty('max-width')
  style.whiteSpace = style.whiteSpace.replace(/^pre$/, 'pre-wrap').replace('nowrap', 'normal')

  // Shorter lines are more lines, and take more height. A picture's height follows from its width.
  const { height } = style
  style.removeProperty('height')
  if (!part.matches('img, video')) style.minHeight = height
}

const CHINESE = /\p{Script=Han}/gu
/** An address or the like. Prices are shorter. */
const LONG_WORD = /[!-~]{20}/
/** In em. */
const WIDEST_NEED = 7
const PICTURE_WIDTH = '60px'

/**
 * Prices don't break. Beside several of them, Chinese would stand one character to a line, and a picture would shrink to
 * nothing. So each cell gets the width at which its text is about as wide as high. A table that gets too wide scrolls.
 */
export function fitCell(cell: HTMLElement): void {
  const words = cell.textContent
  const hasLongWord = LONG_WORD.test(words)
  const need = hasLongWord ? WIDEST_NEED : Math.ceil(Math.sqrt(words.match(CHINESE)?.length ?? 0))
  cell.style.minWidth = cell.querySelector('img') ? PICTURE_WIDTH : `${Math.min(need, WIDEST_NEED)}em`
  cell.style.overflowWrap = hasLongWord ? 'anywhere' : 'break-word'
  // A part with a width of its own would widen the table. Outside of tables `max-width` limits it.
  for (const part of cell.querySelectorAll<HTMLElement>('[style]:not(img, video)')) part.style.removeProperty('width')
}
