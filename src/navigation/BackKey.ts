/**
 * Spare steps back, beyond those that the stack has pages for. A page that refuses to close uses one up, and
 * new ones can't be had before the next tap: browsers pass over every entry of a page that adds one without being touched.
 */
const SPARE_STEPS = 10

/** Browsers keep this many history entries, and drop the first. */
const HISTORY_LIMIT = 50

/** What an entry of the history says about its place there. */
interface Place {
  readonly position: number
  /** The first entry that the browser still remembered then. */
  readonly lowest: number
}

/**
 * Makes the browser's back button the phone's back key: the history holds an entry for every step back that the stack
 * may be asked for, and the stack decides what the step does. The address never changes.
 */
export class BackKey {
  private position = 0
  private lowest = 0
  private wasTouched = false

  constructor(
    private readonly stackDepth: () => number,
    private readonly pressed: () => Promise<boolean>,
  ) {}

  start(): void {
    // After a reload, the earlier entries are used again.
    const { position = 0, lowest = 0 }: Partial<Place> = history.state ?? {}
    this.position = position
    this.lowest = lowest
    history.replaceState(this.place, '')
    window.addEventListener('popstate', ({ state }: { state: Place | null }) => this.moved(state?.position ?? 0))
    window.addEventListener('click', () => this.touched(), { capture: true })
  }

  /**
   * Adds a history entry for a new page or sheet: some browsers show the previous state during a step back. What opens long
   * after the last tap gets none: Safari would pass over it, and over the entry below.
   */
  opened(): void {
    if (this.wasTouched && navigator.userActivation?.isActive !== false) this.push()
  }

  /** The next step back leaves the app. */
  leave(): void {
    if (this.position > this.lowest) history.go(this.lowest - this.position)
  }

  private get place(): Place {
    return { position: this.position, lowest: this.lowest }
  }

  private touched(): void {
    this.wasTouched = true
    const wanted = Math.min(this.stackDepth() + SPARE_STEPS, HISTORY_LIMIT - 1)
    while (this.position - this.lowest < wanted) this.push()
  }

  private push(): void {
    this.position++
    this.lowest = Math.max(this.lowest, this.position - HISTORY_LIMIT + 1)
    history.pushState(this.place, '')
  }

  private async moved(position: number): Promise<void> {
    const steps = this.position - position
    this.position = position
    this.wasTouched = false
    for (let step = 0; step < steps; step++) {
      if (!(await this.pressed())) return
    }
  }
}
