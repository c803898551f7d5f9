import { watch } from 'vue'
import { Countdown } from '@/app/time/Countdown'
import { Reactive } from '@/navigation/Reactive'
import { invalidateAll } from '@/service/connection/changes'

interface PaymentTime {
  /** Until when the order can be paid, in milliseconds; undefined if it needn't be paid, or has no deadline. */
  readonly deadline: () => number | undefined
  /** The time that people have to pay, in seconds. It is shown if no countdown runs. */
  readonly whole: number
  readonly onEnd: () => void
}

/** The seconds that are left to pay the order of a page. At the deadline the last one stays until the order is read again. */
export class PaymentClock extends Reactive {
  secondsLeft: number

  /**
   * One for as long as the page is open, because it remembers for which deadline it has called `onEnd`. That reloads the order,
   * which may still have the same deadline: a new countdown would call it again, and so on for ever.
   */
  private readonly countdown = new Countdown({
    until: () => this.time.deadline() ?? 0,
    onTick: (left) => {
      if (left > 0) this.secondsLeft = left
    },
    onEnd: () => {
      // The back end has closed the order now. Lists below this page may still show it as open, and are to be read again.
      invalidateAll()
      this.time.onEnd()
    },
  })

  constructor(private readonly time: PaymentTime) {
    super()
    this.secondsLeft = time.whole
    watch(time.deadline, this.follow)
  }

  /** To be called once the page has read the order again. */
  restart(): void {
    this.secondsLeft = this.time.whole
    this.follow()
  }

  private follow() {
    if (this.time.deadline()) this.countdown.start()
    else this.countdown.stop()
  }
}
