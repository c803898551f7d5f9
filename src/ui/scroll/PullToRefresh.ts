import { pause } from '@/util/async/wait'
import type { Refresh } from './scroller'

/** The height of the picture that shows during a refresh. */
const HEADER_HEIGHT = 60
/** A release beyond this refreshes the content. */
const REFRESH_OFFSET = 70
const MAX_OFFSET = 180
/** Keeps the header in sight, however fast the answer was. */
const HIDE_DELAY_MS = 500

/** Lets a finger pull the content of a scrolling element down to refresh it. */
export class PullToRefresh {
  private isShowing = false
  private start: Touch | null = null
  private offset = 0

  constructor(
    private readonly area: HTMLElement,
    private readonly content: HTMLElement,
    /** What is refreshed: nothing where the content can't be pulled. */
    private readonly refreshes: () => readonly Refresh[],
  ) {
    area.addEventListener('touchstart', (event) => this.touched(event), { passive: true })
    area.addEventListener('touchmove', (event) => this.moved(event), { passive: false })
  }

  /** Goes to the top and shows the header until a refresh is over. */
  async showUntil(refreshed: Promise<unknown>): Promise<void> {
    this.area.scrollTo({ top: 0 })
    if (this.isShowing) return
    this.isShowing = true
    this.slideTo(HEADER_HEIGHT)
    await Promise.allSettled([refreshed])
    await pause(HIDE_DELAY_MS)
    this.slideTo(0)
    this.isShowing = false
  }

  private touched(event: TouchEvent): void {
    const isFree = !this.isShowing && event.touches.length === 1 && this.refreshes().length > 0
    this.start = isFree && this.isAtTop(event.target) ? (event.touches[0] ?? null) : null
  }

  /** An inner scroller, such as a long text in the page, has to be at its own top first. */
  private isAtTop(part: EventTarget | null): boolean {
    if (!(part instanceof Element)) return true
    return part.scrollTop <= 0 && (part === this.area || this.isAtTop(part.parentElement))
  }

  private moved(event: TouchEvent): void {
    const touch = event.touches[0]
    if (!this.start || !touch) return
    const down = touch.clientY - this.start.clientY
    const aside = Math.abs(touch.clientX - this.start.clientX)
    // The first movement decides: a finger that goes up or sideways scrolls, or moves slides.
    if (this.offset === 0 && (down <= 0 || aside > down)) {
      this.start = null
      return
    }
    if (event.cancelable) event.preventDefault()
    // Otherwise a sheet around the list would be drawn down as well.
    event.stopPropagation()
    // The finger's end is only told to the element on which it came down. If that has left the document meanwhile, as when a
    // page has loaded, nothing around it would hear of the end.
    event.target?.addEventListener('touchend', this.released, { once: true })
    event.target?.addEventListener('touchcancel', this.released, { once: true })
    // The resistance grows with the distance.
    this.offset = MAX_OFFSET * (1 - Math.exp(-Math.max(0, down) / 260))
    this.place(this.offset, 'none')
  }

  private readonly released = (): void => {
    const { offset } = this
    this.start = null
    this.offset = 0
    if (offset >= REFRESH_OFFSET) void this.showUntil(Promise.allSettled(this.refreshes().map((refresh) => refresh())))
    else if (offset > 0) this.slideTo(0)
  }

  private slideTo(offset: number): void {
    this.place(offset, 'transform 260ms ease-out')
  }

  private place(offset: number, transition: string): void {
    this.content.style.transition = transition
    this.content.style.transform = offset ? `translateY(${offset}px)` : ''
    this.content.toggleAttribute('data-pulled', offset > 0)
  }
}
