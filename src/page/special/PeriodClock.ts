import { AppTime } from '@/app/AppTime'
import { Countdown } from '@/app/Countdown'
import { Reactive } from '@/navigation/Reactive'
import { parseTime } from '@/util/time'

export type Phase = 'coming' | 'running' | 'ended'

/** `otherwise` stands for a time that is missing or can't be read. */
export const momentOf = (time: string | undefined, otherwise: number) => parseTime(time)?.getTime() ?? otherwise

/** Follows a special by the server's clock: it counts down to the start, then to the end. */
export class PeriodClock extends Reactive {
  phase: Phase = 'running'
  private start = 0
  private end = 0

  private readonly countdown = new Countdown({
    until: () => (this.phase === 'coming' ? this.start : this.end),
    onEnd: () => {
      if (this.phase === 'ended') return
      this.follow(this.start, this.end)
      this.onTurn?.()
    },
  })

  /** `onTurn` is told when the start or the end comes. */
  constructor(private readonly onTurn?: () => void) {
    super()
  }

  /** Whole seconds to the start, or to the end once it runs. */
  get left(): number {
    return this.countdown.left
  }

  follow(start: number, end: number): void {
    const now = AppTime.milliServerNow
    this.start = start
    this.end = end
    this.phase = now < start ? 'coming' : now < end ? 'running' : 'ended'
    this.countdown.start()
  }
}
