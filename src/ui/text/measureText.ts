import { onMounted, onUnmounted, type ShallowRef, shallowRef, watchPostEffect } from 'vue'

/** A text as the browser breaks it into lines. Lines count from 1, places in the text from 0. */
export interface TextLines {
  readonly count: number
  readonly width: number
  /** The place of the first character of a line that reaches beyond `x`; the line's end where none does. */
  placeAt(line: number, x?: number): number
  widthOf(start: number, end: number): number
}

/** The beginning of a text, never with half of an emoji at its end. */
export function upTo(text: string, place: number): string {
  return text.slice(0, Math.max(0, place)).replace(/[\uD800-\uDBFF]$/, '')
}

/**
 * Breaks a text into lines at the width and in the font of a box, and returns what `read` makes of these lines. That is done
 * again, before the screen is drawn, whenever the width, the text or other reactive state that `read` uses has changed.
 */
export function useMeasuredText<Result>(
  box: Readonly<ShallowRef<HTMLElement | null>>,
  text: () => string,
  read: (lines: TextLines) => Result,
): Readonly<ShallowRef<Result | undefined>> {
  const result = shallowRef<Result>()
  const width = shallowRef<number>()

  // The measured text changes the box's height, which a `ResizeObserver` must not do while it is called.
  const widths = new ResizeObserver(() => requestAnimationFrame(followWidth))
  function followWidth() {
    width.value = box.value?.clientWidth
  }
  onMounted(() => box.value && widths.observe(box.value))
  onUnmounted(() => widths.disconnect())

  watchPostEffect(() => {
    if (!box.value || width.value === 0) return
    // It is put in before anything is measured. So the browser lays the page out once, for the box's width and for the lines.
    const probe = document.createElement('div')
    const words = probe.appendChild(new Text(text()))
    box.value.append(probe)
    width.value = box.value.clientWidth
    if (width.value > 0) result.value = read(linesOf(probe, words))
    probe.remove()
  })
  return result
}

function linesOf(probe: HTMLElement, words: Text): TextLines {
  const frame = probe.getBoundingClientRect()
  // A dialog that is just opening is drawn smaller than it is.
  const scale = frame.width / probe.offsetWidth
  const lineHeight = Number.parseFloat(getComputedStyle(probe).lineHeight) * scale
  const range = new Range()

  function rectangles(start: number, end: number): DOMRect[] {
    range.setStart(words, start)
    range.setEnd(words, end)
    return [...range.getClientRects()]
  }

  function liesBeyond(place: number, line: number, x: number): boolean {
    // Some browsers let the first character of a line begin at the end of the line before.
    const shape = rectangles(place, place + 1).at(-1)
    if (!shape) return false
    const ownLine = Math.ceil((shape.top + shape.height / 2 - frame.top) / lineHeight)
    return ownLine === line ? shape.right - frame.left > x * scale : ownLine > line
  }

  return {
    count: Math.round(frame.height / lineHeight),
    width: probe.offsetWidth,
    placeAt(line, x = Number.NEGATIVE_INFINITY) {
      let [low, high] = [0, words.length]
      while (low < high) {
        const middle = (low + high) >> 1
        if (liesBeyond(middle, line, x)) high = middle
        else low = middle + 1
      }
      return low
    },
    widthOf: (start, end) => rectangles(start, end).reduce((sum, shape) => sum + shape.width, 0) / scale,
  }
}
