interface Mark {
  readonly run: string
  readonly depth: number
}

/**
 * Makes the browser's back button the phone's back key: the history is kept as deep as the stack of pages, and a step
 * back is handed to the stack, which may refuse. The address never changes.
 */
export class BackKey {
  /** Entries that an earlier run of the app left in the history bear another mark: reaching one counts as a step back. */
  private readonly run = Math.random().toString(36).slice(2)
  private depth = 0
  private travelling = false

  constructor(
    private readonly wantedDepth: () => number,
    private readonly pressed: () => Promise<boolean>,
  ) {}

  start(): void {
    history.replaceState(this.mark(0), '')
    window.addEventListener('popstate', (event) => this.moved(event.state as Mark | null))
  }

  /** Brings the history to the stack's depth. */
  settle(): void {
    if (this.travelling) return
    const wanted = this.wantedDepth()
    while (this.depth < wanted) history.pushState(this.mark(++this.depth), '')
    if (this.depth > wanted) {
      this.travelling = true
      history.go(wanted - this.depth)
    }
  }

  private moved(mark: Mark | null): void {
    const depth = mark?.run === this.run ? mark.depth : -1
    const steps = this.travelling ? 0 : this.depth - depth
    this.travelling = false
    this.depth = depth
    void this.press(steps)
    this.settle()
  }

  private async press(steps: number): Promise<void> {
    for (let step = 0; step < steps; step++) {
      if (!(await this.pressed())) return
    }
  }

  private mark(depth: number): Mark {
    return { run: this.run, depth }
  }
}
