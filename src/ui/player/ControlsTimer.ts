import { ref } from 'vue'

const HIDE_AFTER_MS = 3000

/** Says when a video's controls are hidden: while it plays, from some time after the last touch until the next one. */
export class ControlsTimer {
  private readonly isResting = ref(true)
  private timer: ReturnType<typeof setTimeout> | undefined

  constructor(private readonly isPlaying: () => boolean) {}

  get isHidden(): boolean {
    return this.isResting.value && this.isPlaying()
  }

  /** Shows them for a while. */
  wake(): void {
    this.show(false, HIDE_AFTER_MS, () => this.show(true))
  }

  /** Hides them until the video has settled in its new place, `delay` milliseconds later. */
  wakeIn(delay: number): void {
    this.show(true, delay, () => this.wake())
  }

  /** Shows them until further notice. */
  hold(): void {
    this.show(false)
  }

  stop(): void {
    clearTimeout(this.timer)
  }

  private show(isResting: boolean, delay?: number, next?: () => void): void {
    this.stop()
    this.isResting.value = isResting
    if (next) this.timer = setTimeout(next, delay)
  }
}
