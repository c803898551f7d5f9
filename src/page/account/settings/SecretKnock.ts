/** Taps on the version between the two on the logo. */
const KNOCKS = 5
const TIME_LIMIT_MS = 3000

/** The logo, the version five times, the logo again, all within three seconds. A wrong tap ends the attempt. */
export class SecretKnock {
  private begun: number | undefined
  private knocks = 0

  /** Returns whether this tap completes it. */
  tapLogo(now = Date.now()): boolean {
    const isUnderWay = this.begun !== undefined && now - this.begun < TIME_LIMIT_MS
    const isComplete = isUnderWay && this.knocks === KNOCKS
    this.begun = isUnderWay ? undefined : now
    this.knocks = 0
    return isComplete
  }

  tapVersion(): void {
    if (++this.knocks > KNOCKS) this.begun = undefined
  }
}
