import type { Entry } from './Entry'

/** Within so many milliseconds, half a second and the time of a press, a second tap may be meant for what was there before. */
const ECHO = 550
/** A finger that taps twice comes down again so many pixels away at most. */
const REACH = 40

interface Press {
  readonly x: number
  readonly y: number
  readonly time: number
  /** What lay on top when the finger came down. */
  readonly on: Entry | undefined
}

/**
 * People tap twice when a phone seems slow, and the second tap must not act on something that they haven't seen yet.
 * So what comes up takes no taps while it moves; where the last tap was, also not for a while after that one. Scrolling
 * isn't held up, nor are the keyboard and screen readers, whose clicks come from no finger.
 */
export class TapGuard {
  /** The finger that came down last, until it has tapped. */
  private press: Press | null = null
  private isRefused = false
  /** The last press that became a tap, and what it acted on: an entry, or something open in it. */
  private last: (Press & { readonly surface: unknown }) | null = null

  constructor(private readonly top: () => Entry | undefined) {}

  start(): void {
    window.addEventListener('pointerdown', (event) => this.pressDown(event), { capture: true })
    // With it a field would take the focus.
    window.addEventListener('mousedown', (event) => this.isRefused && refuse(event), { capture: true })
    window.addEventListener('click', (event) => this.tap(event), { capture: true })
  }

  private pressDown(event: PointerEvent): void {
    if (!event.isPrimary) return
    const press = { x: event.clientX, y: event.clientY, time: event.timeStamp, on: this.top() }
    this.press = press
    this.isRefused = press.on?.phase.value === 'entering' || this.isEcho(press) || isUnderLeaving(press)
    if (this.isRefused) refuse(event)
  }

  private tap(event: MouseEvent): void {
    const { press } = this
    if (!event.detail || !press) return
    this.press = null
    // Something else may have come up under the finger.
    if (this.isRefused || press.on !== this.top()) refuse(event)
    else this.last = { ...press, surface: press.on?.surface }
  }

  private isEcho({ x, y, time, on }: Press): boolean {
    const { last } = this
    if (!last || last.surface === on?.surface) return false
    return time - last.time < ECHO && Math.hypot(x - last.x, y - last.y) < REACH
  }
}

function refuse(event: Event): void {
  event.stopPropagation()
  event.preventDefault()
}

/** What moves out still hides what lies below it there. */
function isUnderLeaving({ x, y }: Press): boolean {
  return [...document.querySelectorAll('.entry.leaving > .content')].some((part) => {
    if (part.getAnimations().length === 0) return false
    const { left, right, top, bottom } = part.getBoundingClientRect()
    return x >= left && x < right && y >= top && y < bottom
  })
}
