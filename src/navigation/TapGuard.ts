import type { Entry } from './Entry'

/** A second tap this soon, half a second and the time of a press, may be meant for what was there before. */
const REPEAT_MS = 550
/** The two taps of a double tap are less than this apart. */
const REPEAT_PX = 40
/** So close to the first tap, a second one is meant for the same button, even if it lands beyond its edge. */
const SPREAD_PX = 15

/**
 * The guard watches what becomes of the controls that were tapped last, this many at a time. The latest alone wouldn't do: it
 * may be the 确认 of a question, while the row that it deletes was tapped before.
 */
const WATCHED = 4

const CONTROL = 'button, a, label'

interface Press {
  readonly x: number
  readonly y: number
  readonly time: number
  /** What lay on top when the finger came down. */
  readonly on: Entry | undefined
  readonly control: Element | null
  /** What the control said of itself, such as whether it was set or unfolded. */
  readonly state: string
}

/** A press that became a tap. */
interface Tap extends Press {
  /** An entry, or something open in it. */
  readonly surface: unknown
}

/** A control that was tapped: on a slow connection it goes, or becomes another, long after that. */
interface Watched extends Tap {
  stateNow: string | undefined
  changedAt: number
}

/**
 * People tap twice when a phone seems slow, and the second tap must not act on something that they haven't seen yet.
 * So what comes up takes no taps while it moves; where the last tap was, also not for a while after that one. Nor does what
 * comes to lie where a button was, such as the next row after a deletion. Scrolling isn't held up, nor are the keyboard and
 * screen readers, whose clicks come from no finger.
 */
export class TapGuard {
  /** The latest press. A busy phone may report a second press before the click of the first one. */
  private press: Press | null = null
  private isRefused = false
  private last: Tap | null = null
  private watched: readonly Watched[] = []
  private observer: MutationObserver | undefined

  constructor(private readonly top: () => Entry | undefined) {}

  start(): void {
    window.addEventListener('pointerdown', (event) => this.pressDown(event), { capture: true })
    // With it a field would take the focus.
    window.addEventListener('mousedown', (event) => this.isRefused && refuse(event), { capture: true })
    window.addEventListener('click', (event) => this.tap(event), { capture: true })
    // Whoever scrolls sees what comes.
    window.addEventListener('pointercancel', () => this.lookAway(), { capture: true })
    window.addEventListener('wheel', () => this.lookAway(), { capture: true, passive: true })
  }

  private pressDown(event: PointerEvent): void {
    if (!event.isPrimary) return
    const { clientX: x, clientY: y, timeStamp: time, target } = event
    const control = target instanceof Element ? (target.closest(CONTROL) ?? target.closest('input')) : null
    const press = { x, y, time, on: this.top(), control, state: stateOf(control) }
    this.press = press
    this.isRefused = press.on?.phase.value === 'entering' || this.isRepeat(press) || isUnderLeaving(press)
    if (this.isRefused) refuse(event)
  }

  private tap(event: MouseEvent): void {
    const { press } = this
    if (!event.detail || !press) return
    // Something else may have come up under the finger.
    if (this.isRefused || press.on !== this.top() || this.isRepeat(press)) refuse(event)
    else this.remember({ ...press, surface: press.on?.surface })
  }

  private remember(tap: Tap): void {
    this.last = tap
    this.watched = [{ ...tap, stateNow: tap.state, changedAt: -REPEAT_MS }, ...this.watched].slice(0, WATCHED)
    this.observer ??= new MutationObserver(() => this.noticeChanges())
    this.observer.observe(document, { childList: true, subtree: true })
  }

  private lookAway(): void {
    this.watched = []
    this.observer?.disconnect()
  }

  private noticeChanges(): void {
    for (const tap of this.watched) {
      const state = tap.control?.isConnected ? stateOf(tap.control) : undefined
      if (!tap.control || state === tap.stateNow) continue
      tap.stateNow = state
      tap.changedAt = performance.now()
    }
  }

  private isRepeat(press: Press): boolean {
    const { last } = this
    const { time, control } = press
    // A label hands its tap on to its box.
    if (!last || time === last.time) return false
    const surface = this.top()?.surface
    const hasJustChanged = (tap: Watched) =>
      tap.surface === surface && time - tap.changedAt < REPEAT_MS && isNear(tap, press) && !isNextChoice(tap, press)
    if (this.watched.some(hasJustChanged)) return true
    if (time - last.time >= REPEAT_MS || !isNear(last, press)) return false
    if (last.surface !== surface) return true
    if (control !== last.control) return hasGivenWay(last)
    // The second tap on a star would take back the first one.
    return isBox(control) || stateOf(control) !== last.state
  }
}

const STATES = ['aria-pressed', 'aria-expanded', 'aria-checked', 'aria-label']

/** With its words: "管理" becomes "完成". A countdown is no change. */
const stateOf = (control: Element | null) =>
  [...STATES.map((name) => control?.getAttribute(name)), control?.textContent].join().replace(/\d/g, '')

const isNear = (one: Press, other: Press, distance = REPEAT_PX) =>
  Math.hypot(one.x - other.x, one.y - other.y) < distance

/**
 * Whether somebody chooses one thing and then its neighbour, such as two tags of a post. All that a choice changes is its own
 * looks, while other buttons bring something up around them, or move it.
 */
function isNextChoice(tap: Tap, press: Press): boolean {
  const wasChoice = !!tap.control?.matches('[aria-pressed], [aria-checked]') && !hasGivenWay(tap)
  return wasChoice && press.control !== null && press.control !== tap.control && !isNear(tap, press, SPREAD_PX)
}

function isBox(control: Element | null): boolean {
  const field = control instanceof HTMLLabelElement ? control.control : control
  return field instanceof HTMLInputElement && field.type === 'checkbox'
}

/** Whether something else lies now where a button was tapped: the next row of a list, or the next tab. */
function hasGivenWay({ control, x, y }: Press): boolean {
  return control !== null && !control.contains(document.elementFromPoint(x, y))
}

function refuse(event: Event): void {
  event.stopPropagation()
  event.preventDefault()
}

/** Whether a closing entry still hides what was tapped. */
function isUnderLeaving({ x, y }: Press): boolean {
  return [...document.querySelectorAll('.page.leaving, .leaving > .content')].some((part) => {
    if (part.getAnimations().length === 0) return false
    const { left, right, top, bottom } = part.getBoundingClientRect()
    return x >= left && x < right && y >= top && y < bottom
  })
}
