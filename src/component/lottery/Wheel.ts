import { Reactive } from '@/navigation/Reactive'
import { pause } from '@/util/async/wait'

const SECTORS = 8
/** How long the wheel takes to stop once the prize is known. */
export const FINAL_RUN_MS = 1000

export interface WheelOptions {
  readonly turnsPerSecond: number
  /** How the wheel slows down as it stops. */
  readonly easing: 'ease' | 'ease-out'
  /** It stops anywhere in the prize's sector, not always in the middle. */
  readonly scatters?: boolean
}

/** How a wheel of fortune moves. A controller holds it, and `LuckyWheel` shows it. */
export class Wheel extends Reactive {
  state: 'resting' | 'spinning' | 'stopping' = 'resting'
  /** Where it rests or will come to rest: clockwise, with 1 for a whole turn. */
  turns = 0

  constructor(readonly options: WheelOptions) {
    super()
  }

  get isTurning(): boolean {
    return this.state !== 'resting'
  }

  /** Turns evenly until the prize is known. */
  spin(): void {
    this.state = 'spinning'
  }

  /**
   * Brings a sector to the top; they count from 0, clockwise from the picture's top, and -1 is the last. It ends by the
   * clock: a wheel that leaves the screen meanwhile would never tell the end of its animation.
   */
  async stopAt(sector: number): Promise<void> {
    const within = this.options.scatters ? 1 - Math.random() : 0.5
    this.turns = this.options.turnsPerSecond - (sector + within) / SECTORS
    this.state = 'stopping'
    await pause(FINAL_RUN_MS)
    this.state = 'resting'
  }

  reset(): void {
    this.state = 'resting'
    this.turns = 0
  }
}
