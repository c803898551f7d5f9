import { shallowRef, watch } from 'vue'
import type { Entry } from './Entry'
import { navigator } from './Navigator'

/** A finger only moves a page aside if it comes down this close to the page's left edge. */
const EDGE_PX = 16
export const isAtEdge = (page: Element, { clientX }: { readonly clientX: number }) =>
  clientX - page.getBoundingClientRect().left < EDGE_PX

/** After this long without movement, a release has no momentum. */
const STILL_MS = 150
/** Momentum counts as if the finger had moved on for this long. */
const PAGE_GLIDE_MS = 150
const SHEET_GLIDE_MS = 400
/** What is released beyond its middle closes, a tall sheet after this distance already. */
const SHEET_CLOSE_PX = 200

/**
 * Another way to press the back key: a finger moves a page aside from the screen's left edge, a sheet down, or a drawer to the
 * right.
 */
export function useSwipe(entry: Entry) {
  const isPage = entry.kind === 'page'
  const isSheet = entry.kind === 'sheet'
  /** How far the finger has moved the entry out of its place: 0 is not at all, 1 its whole width, or a sheet's height. */
  const offset = shallowRef(0)
  /** Where the finger came down; null while none is swiping. */
  let start: Touch | null = null
  /** The width or height in pixels that `offset` is a share of. */
  let length = 0
  let lastMove = { share: 0, time: 0, speed: 0 }

  // The entry may close during the swipe, or a dialog open above it.
  watch(() => entry.isOnTop, cancel)

  function touched(event: TouchEvent) {
    cancel()
    const [touch, second] = event.touches
    const part = partToMove(event)
    if (!touch || second || !part) return
    if (isPage && !isAtEdge(part, touch)) return
    start = touch
    length = isSheet ? part.clientHeight : part.clientWidth
    lastMove = { share: 0, time: event.timeStamp, speed: 0 }
  }

  /** The page, or the content of a sheet or drawer; null if it can't be moved from where the finger is. */
  function partToMove({ currentTarget: frame, target }: TouchEvent): HTMLElement | null {
    if (!(frame instanceof HTMLElement)) return null
    if (isPage) return frame
    if (entry.kind === 'dialog' || !entry.dismissible || !(target instanceof Element)) return null

    let part: Element | null = target
    while (part && part.parentElement !== frame) {
      const isScrolled = (isSheet ? part.scrollTop : part.scrollLeft) > 0
      const isPulledToRefresh = part.matches('[data-pulled]')
      if (isScrolled || isPulledToRefresh) return null
      part = part.parentElement
    }
    return part instanceof HTMLElement && part.matches('.content') ? part : null
  }

  function moved(event: TouchEvent) {
    const [touch] = event.touches
    if (!start || !touch) return
    const [right, down] = [touch.clientX - start.clientX, touch.clientY - start.clientY]
    const [along, across] = isSheet ? [down, right] : [right, down]

    const isFirstMovement = lastMove.share === 0
    // Safari goes back by itself when a finger comes from the edge, and then lets no page prevent that.
    const isBrowsersSwipe = isPage && !event.cancelable
    const isTakenInside = event.defaultPrevented
    if (isFirstMovement && (isBrowsersSwipe || isTakenInside || along <= Math.abs(across))) {
      start = null
      return
    }

    // From now on neither the browser nor the content reacts to this finger.
    if (event.cancelable) event.preventDefault()
    event.stopPropagation()
    // Browsers report the end of a touch to the element on which it began. If that has left the document meanwhile, as when a
    // page has loaded, a listener on the page wouldn't hear of it.
    event.target?.addEventListener('touchend', released as EventListener, { once: true })
    event.target?.addEventListener('touchcancel', cancel, { once: true })

    const share = Math.max(0, along / length)
    lastMove = {
      share,
      time: event.timeStamp,
      speed: (share - lastMove.share) / (event.timeStamp - lastMove.time || 1),
    }
    // The lowest page has nothing below it to show.
    if (navigator.entries.value[0] !== entry) setOffset(share)
  }

  function released(event: TouchEvent) {
    if (!start) return
    // Safari may begin its own swipe back only after the finger's first movement, which `moved` has checked. It then moves the
    // whole page out to the right, further than the finger. `clientX` is measured from the moved page, so it has become
    // smaller. Going back here as well would close two pages.
    const hasBrowserGone = isPage && (event.changedTouches[0]?.clientX ?? 0) < start.clientX
    start = null

    const { share, time, speed } = lastMove
    const hasMomentum = event.timeStamp - time < STILL_MS
    const glide = hasMomentum ? speed * (isPage ? PAGE_GLIDE_MS : SHEET_GLIDE_MS) : 0
    const middle = isSheet ? Math.min(0.5, SHEET_CLOSE_PX / length) : 0.5
    if (!hasBrowserGone && share > 0 && share + glide > middle) void entry.goBack()

    navigator.swiped.value = 0
    // If `goBack` has closed the entry, it moves out from here. One that refuses, or asks the user first, slides back.
    if (entry.isOpen) offset.value = 0
  }

  function cancel() {
    if (start) setOffset(0)
    start = null
  }

  function setOffset(share: number) {
    offset.value = share
    // The page below moves along.
    if (isPage) navigator.swiped.value = share
  }

  return { offset, touched, moved }
}
