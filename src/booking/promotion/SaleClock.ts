import { watch } from 'vue'
import { AppTime, momentOf } from '@/app/time/AppTime'
import { Countdown } from '@/app/time/Countdown'
import { Reactive } from '@/navigation/Reactive'
import type { Offer } from '@/service/api/promotion'

export type Phase = 'coming' | 'running' | 'over'

/** Whether the server's clock has reached a moment. One that is missing never comes. */
export const isPast = (time: string | null | undefined) =>
  (momentOf(time)?.getTime() ?? Infinity) <= AppTime.milliServerNow

/** Follows a promotion on the server's clock: to its start, and from there to its end. */
export class SaleClock extends Reactive {
  /** It changes twice at most, so what depends on it isn't drawn anew every second. */
  phase: Phase = 'running'
  /** Seconds to the start, then to the end. */
  left = 0

  private readonly countdown = new Countdown({
    until: () => Math.max(this.start, this.end),
    onTick: () => this.judge(),
  })

  constructor(private readonly offer: () => Pick<Offer, 'start_time' | 'end_time'> | undefined) {
    super()
    watch(() => `${this.start} ${this.end}`, this.countdown.start, { immediate: true, flush: 'sync' })
  }

  /** Whether the promotion has a start and an end. Otherwise it counts as running, and there is no countdown. */
  get hasTimes(): boolean {
    return !Number.isNaN(this.start + this.end)
  }

  get hasStarted(): boolean {
    return this.phase !== 'coming'
  }

  get hasEnded(): boolean {
    return this.phase === 'over'
  }

  private get start(): number {
    return momentOf(this.offer()?.start_time)?.getTime() ?? Number.NaN
  }

  private get end(): number {
    return momentOf(this.offer()?.end_time)?.getTime() ?? Number.NaN
  }

  private judge(): void {
    const now = this.hasTimes ? AppTime.milliServerNow : Number.NaN
    this.phase = now < this.start ? 'coming' : now >= this.end ? 'over' : 'running'
    this.left = Math.max(0, Math.ceil(((this.hasStarted ? this.end : this.start) - now) / 1000)) || 0
  }
}
