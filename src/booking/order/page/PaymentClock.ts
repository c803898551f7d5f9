import { watch } from 'vue'
import { Countdown } from '@/app/time/Countdown'
import { Reactive } from '@/navigation/Reactive'
import { expireAll } from '@/service/connection/changes'

interface PaymentTime {
  /** Until when the order can be paid, in milliseconds; nothing for one that needn't be, or doesn't say. */
  readonly deadline: () => number | undefined
  /** In seconds. It is shown where no countdown runs. */
  readonly whole: number
  readonly onEnd: () => void
}

/** The seconds that are left to pay the order of a page. At the deadline the last one stays until the order is read again. */
export class PaymentClock extends Reactive {
  secondsLeft: number

  /** One for the page's whole life: it tells each deadline once, however often the back end repeats it. */
  private readonly countdown = new Countdown({
    until: () => this.time.deadline() ?? 0,
    onTick: (left) => {
      if (left > 0) this.secondsLeft = left
    },
    onEnd: () => {
      // The back end closes the order by itself, also in the lists below.
      expireAll()
      this.time.onEnd()
    },
  })

  constructor(private readonly time: PaymentTime) {
    super()
    this.secondsLeft = time.whole
    watch(time.deadline, this.follow)
  }

  /** The page has read the order again. */
  restart(): void {
    this.secondsLeft = this.time.whole
    this.follow()
  }

  private follow() {
    if (this.time.deadline()) this.countdown.start()
    else this.countdown.stop()
  }
}
