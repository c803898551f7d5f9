import type { Entry } from './Entry'

/** Within so many milliseconds, half a second and the time of a press, a second tap may be meant for what was there before. */
const ECHO = 550
/** A finger that taps twice comes down again so many pixels away at most. */
const REACH = 40

interface Press {
  readonly x: number
  readonly y: number
  readonly time: number
}

/**
 * People tap twice when a phone seems slow, and the second tap must not act on something that they haven't seen yet.
 * So what comes up takes no taps while it moves; where the last tap was, also not for a while after that one. Scrolling
 * isn't held up, nor are the keyboard and screen readers, whose clicks come from no finger.
 */
export class TapGuard {
  private press: Press = { x: 0, y: 0, time: Number.NEGATIVE_INFINITY }
  /** What lay on top when the finger came down. */
  private pressed: Entry | undefined
  private isRefused = false
  /** The last press that became a tap, and what it acted on. */
  private last: Press & { readonly on?: unknown } = this.press

  constructor(private readonly top: () => Entry | undefined) {}

  start(): void {
    window.addEventListener('pointerdown', (event) => this.pressDown(event), { capture: true })
    // With it a field would take the focus.
    window.addEventListener('mousedown', (event) => this.isRefused && refuse(event), { capture: true })
    window.addEventListener('click', (event) => this.tap(event), { capture: true })
  }

  private pressDown(event: PointerEvent): void {
    if (!event.isPrimary) return
    this.press = { x: event.clientX, y: event.clientY, time: event.timeStamp }
    this.pressed = this.top()
    this.isRefused = this.pressed?.phase.value === 'entering' || this.isEcho(this.press) || isUnderLeaving(this.press)
    if (this.isRefused) refuse(event)
  }

  private tap(event: MouseEvent): void {
    if (!event.detail) return
    // Something else may have come up under the finger.
    if (this.isRefused || this.pressed !== this.top()) refuse(event)
    else this.last = { ...this.press, on: this.pressed?.surface }
  }

  private isEcho({ x, y, time }: Press): boolean {
    const { last } = this
    const isNear = time - last.time < ECHO && Math.hypot(x - last.x, y - last.y) < REACH
    return isNear && last.on !== this.pressed?.surface
  }
}

function refuse(event: Event): void {
  event.stopPropagation()
  event.preventDefault()
}

/** What is on its way out still hides what lies below it there. */
function isUnderLeaving({ x, y }: Press): boolean {
  return [...document.querySelectorAll('.entry.leaving > .content')].some((part) => {
    const { left, right, top, bottom } = part.getBoundingClientRect()
    return x >= left && x < right && y >= top && y < bottom
  })
}
