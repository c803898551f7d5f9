/**
 * The history has this many more entries than there are open pages and sheets. Each press of the back key uses one up, also
 * when the page on top refuses to close. New ones have to wait for the next tap: without one, browsers would skip all of them.
 */
const SPARE_STEPS = 10

/** Browsers keep this many history entries, and drop the oldest. */
const HISTORY_LIMIT = 50

/** The state of each history entry. */
interface HistoryState {
  readonly position: number
  /** The position of the oldest history entry that the browser still had when this one was added. */
  readonly lowest: number
}

/**
 * Makes the browser's back button the phone's back key: the history holds an entry for every step back that the stack
 * may be asked for, and the stack decides what the step does. The address never changes.
 */
export class BackKey {
  private position = 0
  private lowest = 0
  /** Whether people have tapped since the last step back. */
  private wasTouched = false

  constructor(
    private readonly stackDepth: () => number,
    private readonly pressed: () => Promise<boolean>,
  ) {}

  start(): void {
    // After a reload the browser still has its earlier history.
    const { position = 0, lowest = 0 }: Partial<HistoryState> = history.state ?? {}
    this.position = position
    this.lowest = lowest
    history.replaceState(this.state, '')
    window.addEventListener('popstate', ({ state }: { state: HistoryState | null }) => this.moved(state?.position ?? 0))
    window.addEventListener('click', () => this.touched(), { capture: true })
  }

  /**
   * Adds a history entry for a page or sheet that opens, although there are spare ones. While a finger swipes back, some
   * browsers show a picture of the previous history entry: thanks to the new one, that is the page below. If the last tap was
   * long ago, none is added: Safari would skip it and the previous one, so a single step back would close two pages.
   */
  opened(): void {
    const isRightAfterTap = navigator.userActivation?.isActive !== false
    if (this.wasTouched && isRightAfterTap) this.push()
  }

  /** Goes to the oldest history entry, so that the next step back leaves the app. */
  leaveAppNext(): void {
    if (this.position > this.lowest) history.go(this.lowest - this.position)
  }

  private get state(): HistoryState {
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
    history.pushState(this.state, '')
  }

  private async moved(position: number): Promise<void> {
    const steps = this.position - position
    this.position = position
    this.wasTouched = false
    for (let step = 0; step < steps; step++) {
      const hasClosed = await this.pressed()
      if (!hasClosed) return
    }
  }
}
