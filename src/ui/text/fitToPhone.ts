/** In pixels. Nearly all places for such texts are wider. */
const PHONE_WIDTH = 300

/** In characters. Shorter ones are headings, numbers and buttons, which stay as the editor has placed them. */
const SHORT_TEXT = 12

/** One in percent isn't: above 100% it is that of a row of pictures that people can swipe. */
const isTooWide = (width: string) => !width.endsWith('%') && !(Number.parseFloat(width) < PHONE_WIDTH)

/** What can be swiped or scrolled reaches past the screen on purpose. */
const scrolls = (part: Element | null) => /overflow[^;]*(auto|scroll)/.test(part?.getAttribute('style') ?? '')

/** Editors write on wide screens. Changes those parts of a style attribute that fitted only there. */
export function fitToPhone(part: HTMLElement): void {
  const { style } = part
  // The first two would break prices. The last one would add the padding to a part that is as wide as the screen.
  for (const name of ['word-break', 'overflow-wrap', 'box-sizing']) style.removeProperty(name)
  for (const name of ['min-width', 'max-width']) {
    if (isTooWide(style.getPropertyValue(name))) style.removeProperty(name)
  }

  if (part.matches('img, video')) {
    // Its height follows from its width.
    style.removeProperty('height')
    return
  }
  const isShort = part.textContent.replace(/\s/g, '').length <= SHORT_TEXT
  if (!isShort && !scrolls(part) && !scrolls(part.parentElement)) fitLines(style)
}

/** One in percent only takes back another shift. */
const NEGATIVE_MARGIN = /^-.*[^%]$/

/** Keeps lines from beginning or ending out of sight. */
function fitLines(style: CSSStyleDeclaration): void {
  for (const name of ['text-wrap', 'flex-shrink']) style.removeProperty(name)
  style.whiteSpace = style.whiteSpace.replace(/^pre$/, 'pre-wrap').replace('nowrap', 'normal')
  for (const side of ['margin-left', 'margin-right']) {
    if (NEGATIVE_MARGIN.test(style.getPropertyValue(side))) style.removeProperty(side)
  }
  // Shorter lines are more lines, and take more height.
  const { height } = style
  style.removeProperty('height')
  style.minHeight ||= height
}

/** An address or the like. Prices are shorter. */
const LONG_WORD = /[!-~]{20}/

/** An address may break anywhere, so that it fits beside something else. Prices may not. */
export function breakLongWords(part: HTMLElement): void {
  const hasLongWord = Array.from(part.childNodes).some((node) => node instanceof Text && LONG_WORD.test(node.data))
  if (hasLongWord) part.style.overflowWrap = 'anywhere'
}

const CHINESE = /\p{Script=Han}/gu
/** In em. */
const WIDEST_NEED = 7
/** In pixels. */
const PICTURE_NEED = 60

/**
 * Beside several prices, Chinese would stand one character to a line, and a picture would shrink to nothing. So each cell
 * gets the width at which its text is about as wide as high. A table that gets too wide scrolls.
 */
export function fitCell(cell: HTMLElement): void {
  const words = cell.textContent
  const textNeed = LONG_WORD.test(words) ? WIDEST_NEED : Math.ceil(Math.sqrt(words.match(CHINESE)?.length ?? 0))
  const picture = cell.querySelector('img')
  const ownWidth = Number.parseFloat(picture?.style.width || picture?.getAttribute('width') || '')
  const pictureNeed = picture ? Math.min(ownWidth || PICTURE_NEED, PICTURE_NEED) : 0
  cell.style.minWidth = `max(${Math.min(textNeed, WIDEST_NEED)}em, ${pictureNeed}px)`

  // It would widen the table. Outside of tables `max-width` limits it.
  for (const part of cell.querySelectorAll<HTMLElement>('[style*="width"]:not(img, video)')) {
    if (isTooWide(part.style.width)) part.style.removeProperty('width')
  }
}
