const DOUBLE_TAP_MS = 280
const LONG_PRESS_MS = 500

interface Listeners<Place> {
  single(): void
  double(at: Place): void
  long(): void
}

/** Tells a tap from a double tap and a long press. A single tap waits a moment: a second one may follow. */
export class Taps<Place> {
  /** The touch was something other than a tap. */
  isSpent = false
  private pressing: ReturnType<typeof setTimeout> | undefined
  private waiting: ReturnType<typeof setTimeout> | undefined

  constructor(private readonly listeners: Listeners<Place>) {}

  press(): void {
    this.release()
    this.isSpent = false
    this.pressing = setTimeout(() => {
      this.cancel()
      this.listeners.long()
    }, LONG_PRESS_MS)
  }

  release(): void {
    clearTimeout(this.pressing)
  }

  click(at: Place): void {
    if (this.isSpent) return
    if (this.waiting) {
      this.cancel()
      this.listeners.double(at)
      return
    }
    this.waiting = setTimeout(() => {
      this.waiting = undefined
      this.listeners.single()
    }, DOUBLE_TAP_MS)
  }

  /** Drops this touch, and a tap that still waits. */
  cancel(): void {
    this.release()
    clearTimeout(this.waiting)
    this.waiting = undefined
    this.isSpent = true
  }
}
