import { shallowRef, watch } from 'vue'
import type { Entry } from './Entry'
import { navigator } from './Navigator'

/** Swipes that start farther from a page's edge are ignored. */
const EDGE_PX = 16
/** Whether a touch there can start the swipe that draws the page aside. */
export const isAtEdge = (page: Element, { clientX }: { readonly clientX: number }) =>
  clientX - page.getBoundingClientRect().left < EDGE_PX

/** After this long without movement, a release has no momentum. */
const STILL_MS = 150
/** Momentum carries a swipe on for this long; if that takes it past the middle, it goes back. */
const PAGE_GLIDE_MS = 150
const SHEET_GLIDE_MS = 400
/** A tall sheet closes after this distance, even before its middle. */
const SHEET_CLOSE_PX = 200

/**
 * Another way to press the back key: a finger draws a page aside from the screen's left edge, a sheet down, and a drawer
 * back to where it came from.
 */
export function useSwipe(entry: Entry) {
  const isPage = entry.kind === 'page'
  const isSheet = entry.kind === 'sheet'
  /** How far it is drawn out of its place, in parts of its width or a sheet's height. */
  const drawn = shallowRef(0)
  let start: Touch | null = null
  let length = 0
  let last = { share: 0, time: 0, speed: 0 }

  // It may close, or a dialog may open, during the swipe.
  watch(() => entry.isOnTop, cancelled)

  function touched(event: TouchEvent) {
    cancelled()
    const [touch, second] = event.touches
    const part = partUnder(event)
    if (!touch || second || !part) return
    if (isPage && !isAtEdge(part, touch)) return
    start = touch
    length = isSheet ? part.clientHeight : part.clientWidth
    last = { share: 0, time: event.timeStamp, speed: 0 }
  }

  /** What follows the finger; nothing in a dialog, beside a sheet, or where its content has to scroll or slide back first. */
  function partUnder({ currentTarget: frame, target }: TouchEvent): HTMLElement | null {
    if (!(frame instanceof HTMLElement)) return null
    if (isPage) return frame
    let part = entry.dismissible && entry.kind !== 'dialog' && target instanceof Element ? target : null
    for (; part && part.parentElement !== frame; part = part.parentElement) {
      if ((isSheet ? part.scrollTop : part.scrollLeft) > 0 || part.matches('[data-pulled]')) return null
    }
    return part instanceof HTMLElement && part.matches('.content') ? part : null
  }

  function moved(event: TouchEvent) {
    const [touch] = event.touches
    if (!start || !touch) return
    const [right, down] = [touch.clientX - start.clientX, touch.clientY - start.clientY]
    const [along, across] = isSheet ? [down, right] : [right, down]
    // The first movement decides: other directions scroll, and a list that can be pulled down has priority. So has a browser
    // that goes back by itself: it lets nobody hold up the finger any more.
    if (last.share === 0 && ((isPage && !event.cancelable) || event.defaultPrevented || along <= Math.abs(across))) {
      start = null
      return
    }
    // Nothing else reacts to this touch.
    if (event.cancelable) event.preventDefault()
    event.stopPropagation()
    // What the finger lies on may go, as when a page has loaded. Its end is told there alone.
    event.target?.addEventListener('touchend', released as EventListener, { once: true })
    event.target?.addEventListener('touchcancel', cancelled, { once: true })
    const share = Math.max(0, along / length)
    last = { share, time: event.timeStamp, speed: (share - last.share) / (event.timeStamp - last.time || 1) }
    // The lowest page has nothing below it to show.
    if (navigator.entries.value[0] !== entry) draw(share)
  }

  function released(event: TouchEvent) {
    if (!start) return
    // Safari draws the page from under the finger, which then ends left of where it came down.
    const hasBrowserGone = isPage && (event.changedTouches[0]?.clientX ?? 0) < start.clientX
    start = null
    const { share, time, speed } = last
    const glide = event.timeStamp - time < STILL_MS ? speed * (isPage ? PAGE_GLIDE_MS : SHEET_GLIDE_MS) : 0
    const middle = isSheet ? Math.min(0.5, SHEET_CLOSE_PX / length) : 0.5
    if (!hasBrowserGone && share > 0 && share + glide > middle) void entry.goBack()
    navigator.swiped.value = 0
    // An entry that stays, or asks first, slides back; one that closes continues from here.
    if (entry.isOpen) drawn.value = 0
  }

  function cancelled() {
    if (start) draw(0)
    start = null
  }

  function draw(share: number) {
    drawn.value = share
    if (isPage) navigator.swiped.value = share
  }

  return { drawn, touched, moved }
}
