import { shallowRef, watch } from 'vue'
import type { Entry } from './Entry'
import { navigator } from './Navigator'

/** A finger that comes from farther inside is none of our business. */
const EDGE = 16
/** A page that is let go glides on for so many milliseconds; if that takes it past the middle, it goes back. */
const GLIDE = 150

/** Lets a finger draw a page aside from the screen's left edge, as another way to press the back key. */
export function useEdgeSwipe(entry: Entry) {
  /** How far the page is drawn aside, in parts of its width. */
  const drawn = shallowRef(0)
  let start: Touch | null = null
  let width = 0
  let last = { share: 0, time: 0, speed: 0 }

  // The page may close, or a dialog come up, under the finger.
  watch(() => entry.isOnTop, cancelled)

  function touched(event: TouchEvent) {
    cancelled()
    const { currentTarget: page, touches } = event
    if (!(page instanceof HTMLElement)) return
    const [touch, second] = touches
    const { left } = page.getBoundingClientRect()
    width = page.clientWidth
    const isAtEdge = touch && !second && touch.clientX - left < EDGE
    start = isAtEdge && entry.kind === 'page' ? touch : null
    last = { share: 0, time: event.timeStamp, speed: 0 }
  }

  function moved(event: TouchEvent) {
    const [touch] = event.touches
    if (!start || !touch) return
    const aside = touch.clientX - start.clientX
    // The first stretch decides: who goes up or down scrolls the page.
    if (last.share === 0 && aside <= Math.abs(touch.clientY - start.clientY)) {
      start = null
      return
    }
    // Nothing else in the page follows this finger.
    event.preventDefault()
    event.stopPropagation()
    const share = Math.max(0, aside / width)
    last = { share, time: event.timeStamp, speed: (share - last.share) / (event.timeStamp - last.time || 1) }
    // The lowest page has nothing below it to show.
    if (navigator.entries.value[0] !== entry) draw(share)
  }

  function released(event: TouchEvent) {
    if (!start) return
    start = null
    const { share, time, speed } = last
    const glide = event.timeStamp - time < GLIDE ? speed * GLIDE : 0
    if (share > 0 && share + glide > 0.5) void entry.goBack()
    navigator.swiped.value = 0
    // A page that stays, or asks first, slides home; one that goes continues from where the finger left it.
    if (entry.isOpen) drawn.value = 0
  }

  function cancelled() {
    if (start) draw(0)
    start = null
  }

  function draw(share: number) {
    drawn.value = share
    navigator.swiped.value = share
  }

  return { drawn, touched, moved, released, cancelled }
}
