/** How often testers tap the version number, between their two taps on the logo. */
const KNOCKS = 5
const TIME_LIMIT_MS = 3000

/**
 * The taps by which testers get to the choice of servers: the logo, the version number five times, and the logo again,
 * all within three seconds. A wrong tap ends the attempt.
 */
export class SecretKnock {
  private begun: number | undefined
  private knocks = 0

  /** Returns whether this tap is the last one of the sequence. */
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
