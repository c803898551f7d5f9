import type { Entry } from './Entry'

/** People who tap twice begin the second tap within half a second of the first one, which itself takes some 50 ms. */
const REPEAT_MS = 550
/** The two taps of a double tap are less than this apart. */
const REPEAT_PX = 40
/** So close to the first tap, a second one is meant for the same button, even if it lands beyond its edge. */
const SPREAD_PX = 15

/**
 * So many of the latest taps have their buttons watched for changes. One wouldn't do, because some buttons change only after
 * further taps: the 删除 of a list's row disappears with that row, once people have tapped 确认 in a question.
 */
const WATCHED = 4

interface Press {
  readonly x: number
  readonly y: number
  readonly time: number
  /** The page, sheet or dialog on top when the finger came down. */
  readonly top: Entry | undefined
  /** The button, link, label or field under the finger. */
  readonly control: Element | null
  /** The control's state at that time (see `stateOf`). */
  readonly state: string
}

/** A press that became a tap and wasn't refused. */
interface Tap extends Press {
  /** What the tap acted on: the menu or panel that was open in the top entry, or the entry itself. */
  readonly layer: unknown
}

interface WatchedTap extends Tap {
  /** The control's state now; undefined once it has gone. */
  stateNow: string | undefined
  /** When that state last changed. On a slow connection this is long after the tap. */
  changedAt: number
}

/**
 * People tap twice when a phone seems slow, and the second tap must not act on something that they haven't seen yet. So a tap
 * is refused
 *
 * - while the page, sheet or dialog on top moves in, and on what a closing one still hides
 * - right after another one in the same place, if that has opened or closed something, or changed or moved its button
 * - where a button was tapped that has only just changed or gone: the next row may have moved up there
 *
 * Scrolling is never held up, nor are the keyboard and screen readers.
 */
export class TapGuard {
  /** The latest press. A busy phone may report two before their clicks: both clicks are then judged by the second press. */
  private press: Press | null = null
  private isRefused = false

  private last: Tap | null = null
  private watched: readonly WatchedTap[] = []
  private observer: MutationObserver | undefined

  constructor(private readonly top: () => Entry | undefined) {}

  start(): void {
    window.addEventListener('pointerdown', (event) => this.pressDown(event), { capture: true })
    // A refused press would otherwise still focus a field, and bring the keyboard.
    window.addEventListener('mousedown', (event) => this.isRefused && refuse(event), { capture: true })
    window.addEventListener('click', (event) => this.tap(event), { capture: true })
    // Whoever scrolls sees what comes under their finger, and means that with the next tap. Both events tell of scrolling.
    window.addEventListener('pointercancel', () => this.stopWatching(), { capture: true })
    window.addEventListener('wheel', () => this.stopWatching(), { capture: true, passive: true })
  }

  private pressDown(event: PointerEvent): void {
    if (!event.isPrimary) return
    const { clientX: x, clientY: y, timeStamp: time } = event
    const control = controlUnder(event.target)
    const press = { x, y, time, top: this.top(), control, state: stateOf(control) }
    this.press = press
    this.isRefused = press.top?.phase.value === 'entering' || this.isRepeat(press) || isUnderLeaving(press)
    if (this.isRefused) refuse(event)
  }

  private tap(event: MouseEvent): void {
    const { press } = this
    // The keyboard and screen readers click without a press: that has a detail of 0.
    if (event.detail === 0 || !press) return
    // An earlier tap may have taken effect since the press, so this one is judged once more.
    const hasTopChanged = press.top !== this.top()
    if (this.isRefused || hasTopChanged || this.isRepeat(press)) refuse(event)
    else this.remember({ ...press, layer: press.top?.topLayer })
  }

  private remember(tap: Tap): void {
    this.last = tap
    this.watched = [{ ...tap, stateNow: tap.state, changedAt: -Infinity }, ...this.watched].slice(0, WATCHED)
    this.observer ??= new MutationObserver(() => this.noticeChanges())
    // Other buttons move up when elements come or go. Attributes needn't be observed for that.
    this.observer.observe(document, { childList: true, subtree: true })
  }

  private stopWatching(): void {
    this.watched = []
    this.observer?.disconnect()
  }

  private noticeChanges(): void {
    for (const tap of this.watched) {
      if (!tap.control) continue
      const state = tap.control.isConnected ? stateOf(tap.control) : undefined
      if (state === tap.stateNow) continue
      tap.stateNow = state
      tap.changedAt = performance.now()
    }
  }

  private isRepeat(press: Press): boolean {
    const { last } = this
    // A tap on a label clicks its box as well: two clicks of one press.
    if (!last || press.time === last.time) return false

    const layer = this.top()?.topLayer
    const hasJustChanged = (tap: WatchedTap) => tap.layer === layer && press.time - tap.changedAt < REPEAT_MS
    if (this.watched.some((tap) => hasJustChanged(tap) && isNear(tap, press) && !choosesNeighbour(tap, press)))
      return true

    const isDoubleTap = press.time - last.time < REPEAT_MS && isNear(last, press)
    if (!isDoubleTap) return false
    if (layer !== last.layer) return true
    if (press.control !== last.control) return hasButtonMoved(last)
    // The first tap has turned a switch or a star, and this one would turn it back.
    return isBox(press.control) || stateOf(press.control) !== last.state
  }
}

const STATES = ['aria-pressed', 'aria-expanded', 'aria-checked', 'aria-label']

/** What a control says of itself: a tap may turn its word 管理 into 完成. Digits don't count, since countdowns change them. */
const stateOf = (control: Element | null) =>
  [...STATES.map((name) => control?.getAttribute(name)), control?.textContent].join().replace(/\d/g, '')

/** A box in a label counts as that label, whose words can be tapped as well. */
function controlUnder(target: EventTarget | null): Element | null {
  if (!(target instanceof Element)) return null
  return target.closest('button, a, label') ?? target.closest('input')
}

const isNear = (one: Press, other: Press, distance = REPEAT_PX) =>
  Math.hypot(one.x - other.x, one.y - other.y) < distance

/**
 * Whether somebody chooses one thing and then its neighbour, such as two tags of a post. The first tap has changed how its tag
 * looks and nothing around it, so the second one is meant for what lies there.
 */
function choosesNeighbour(tap: Tap, press: Press): boolean {
  const wasChoice = !!tap.control?.matches('[aria-pressed], [aria-checked]') && !hasButtonMoved(tap)
  return wasChoice && press.control !== null && press.control !== tap.control && !isNear(tap, press, SPREAD_PX)
}

function isBox(control: Element | null): boolean {
  const field = control instanceof HTMLLabelElement ? control.control : control
  return field instanceof HTMLInputElement && field.type === 'checkbox'
}

/** Whether something else lies now where a button was tapped: the next row of a list, or the next tab. */
function hasButtonMoved({ control, x, y }: Press): boolean {
  return control !== null && !control.contains(document.elementFromPoint(x, y))
}

/** Whether a page, sheet or dialog that is moving out still covers the place. */
function isUnderLeaving({ x, y }: Press): boolean {
  return [...document.querySelectorAll('.page.leaving, .leaving > .content')].some((part) => {
    if (part.getAnimations().length === 0) return false
    const { left, right, top, bottom } = part.getBoundingClientRect()
    return x >= left && x < right && y >= top && y < bottom
  })
}

function refuse(event: Event): void {
  event.stopPropagation()
  event.preventDefault()
}
