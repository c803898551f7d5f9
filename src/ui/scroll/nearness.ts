import { whenIdle, whenPicturesStand } from '@/platform/phone/idle'
import { pause } from '@/util/async/wait'

/** Where an element is. Those `'ahead'` are further away than those near, and are built while there is nothing else to do. */
export type Place = 'near' | 'ahead' | 'away'
type Moved = (place: Place, height: number) => void

interface Watched {
  readonly moved: Moved
  readonly mayWait: boolean
  /** Whether it was last reported as near or ahead. */
  isHere?: boolean
}

/**
 * How far beyond the visible part elements count as near, and as ahead: one screen's height, and twelve. People throw a list several
 * times in a row, and go beyond nine.
 */
const [NEAR, AHEAD] = ['100% 0px', '1200% 0px']

/** After this time an element that has left is reported, even if no other one has come. */
const LEAVE_DELAY_MS = 400
/** After this long without scrolling, a list is still. */
const STILL_MS = 150

/**
 * Tells which elements are within a screen's height of what a scrolling element shows, so that only these are built. With
 * `mayWait`, elements up to twelve screens away are reported too, one by one while the list rests, and count as away only
 * beyond that: a finger that throws the list then finds most of its way built.
 */
export class Nearness {
  private root: Element | null = null
  private near: IntersectionObserver | null = null
  private ahead: IntersectionObserver | null = null
  private readonly watched = new Map<Element, Watched>()
  /** Elements to build ahead, with their heights. */
  private readonly coming = new Map<Element, number>()
  /** Elements that have left, with their heights. Reported when another comes, so that the browser lays out once for both. */
  private readonly leaving = new Map<Element, number>()
  private leaveTimer: ReturnType<typeof setTimeout> | undefined
  /** Resolves when elements below the screen may be reported, too. */
  private begun: Promise<unknown> = Promise.resolve()
  private movedAt = 0
  private isBuilding = false

  /** What people see loads first. What lies below waits until the page stands there with its pictures, or somebody scrolls. */
  start(root: Element, opened: Promise<void>): void {
    this.root = root
    const scrolled = new Promise((resolve) => root.addEventListener('scroll', resolve, { once: true }))
    this.begun = Promise.race([opened.then(whenPicturesStand), scrolled])
    const noteMove = () => {
      this.movedAt = performance.now()
    }
    root.addEventListener('scroll', noteMove, { passive: true })
    this.near = new IntersectionObserver((moves) => this.reportNear(moves), { root, rootMargin: NEAR })
    this.ahead = new IntersectionObserver((moves) => this.reportAhead(moves), { root, rootMargin: AHEAD })
    for (const element of this.watched.keys()) this.observe(element)
  }

  stop(): void {
    this.near?.disconnect()
    this.ahead?.disconnect()
    this.coming.clear()
    clearTimeout(this.leaveTimer)
  }

  watch(element: Element, moved: Moved, { mayWait = false } = {}): () => void {
    this.watched.set(element, { moved, mayWait })
    this.observe(element)
    return () => {
      this.watched.delete(element)
      this.coming.delete(element)
      this.near?.unobserve(element)
      this.ahead?.unobserve(element)
    }
  }

  private observe(element: Element): void {
    this.near?.observe(element)
    if (this.watched.get(element)?.mayWait) this.ahead?.observe(element)
  }

  private reportNear(moves: IntersectionObserverEntry[]): void {
    const seen = moves.filter(isSeen)
    for (const { target, isIntersecting, boundingClientRect, rootBounds } of seen) {
      const come = () => this.come(target, 'near', boundingClientRect.height)
      // `rootBounds` is three screens high: the visible one, and one above and below it (`NEAR`).
      const isBelow = rootBounds && boundingClientRect.top > rootBounds.bottom - rootBounds.height / 3
      if (isIntersecting && isBelow) void this.begun.then(come)
      else if (isIntersecting) come()
      else if (!this.watched.get(target)?.mayWait) this.leaving.set(target, boundingClientRect.height)
    }
    this.settle(seen.some(({ isIntersecting }) => isIntersecting))
  }

  private reportAhead(moves: IntersectionObserverEntry[]): void {
    for (const { target, isIntersecting, boundingClientRect } of moves.filter(isSeen)) {
      const [to, from] = isIntersecting ? [this.coming, this.leaving] : [this.leaving, this.coming]
      from.delete(target)
      if (this.watched.get(target)?.isHere !== isIntersecting) to.set(target, boundingClientRect.height)
    }
    void this.buildAhead()
    this.settle(false)
  }

  private async buildAhead(): Promise<void> {
    if (this.isBuilding) return
    this.isBuilding = true
    while (this.coming.size > 0) {
      while (performance.now() - this.movedAt < STILL_MS) await pause(STILL_MS)
      await whenIdle()
      // Nothing is built on a covered page. Once it is visible again, the browser reports all places anew.
      if (this.root?.checkVisibility?.() === false) this.coming.clear()
      const [next] = this.coming
      if (next) this.come(next[0], 'ahead', next[1])
    }
    this.isBuilding = false
  }

  private come(element: Element, place: Place, height: number): void {
    this.coming.delete(element)
    this.leaving.delete(element)
    this.tell(element, place, height)
  }

  private tell(element: Element, place: Place, height: number): void {
    const watched = this.watched.get(element)
    if (!watched) return
    watched.isHere = place !== 'away'
    watched.moved(place, height)
  }

  private settle(hasCome: boolean): void {
    if (hasCome) this.reportLeaving()
    else if (this.leaving.size > 0) this.leaveTimer ??= setTimeout(() => this.reportLeaving(), LEAVE_DELAY_MS)
  }

  private reportLeaving(): void {
    clearTimeout(this.leaveTimer)
    this.leaveTimer = undefined
    for (const [element, height] of this.leaving) this.tell(element, 'away', height)
    this.leaving.clear()
  }
}

/** On a covered page or a hidden tab nothing is near: it keeps what it has until it is seen again. */
const isSeen = ({ target }: IntersectionObserverEntry) => target.checkVisibility?.() !== false
