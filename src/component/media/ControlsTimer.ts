import { ref } from 'vue'

const REST = 3000

/** Says when a video's controls are hidden: some time after the last touch, until the next one. */
export class ControlsTimer {
  readonly isHidden = ref(true)
  private timer: ReturnType<typeof setTimeout> | undefined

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

  private show(isHidden: boolean, delay?: number, next?: () => void): void {
    this.stop()
    this.isHidden.value = isHidden
    if (next) this.timer = setTimeout(next, delay)
  }
}
