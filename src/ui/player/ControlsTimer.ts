import { ref } from 'vue'

const REST = 3000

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
    this.show(false, REST, () => this.show(true))
  }

  /** Hides them and shows them again after so many milliseconds, when the video has come to rest in its new place. */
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
