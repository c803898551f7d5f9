import type { Coupon } from '@/service/api/coupon'
import { numberFormat, parseTime } from '@/util/time'
import { AppTime } from './AppTime'
import { Countdown } from './Countdown'

const ENDS = 1
const DAY = 86_400

/** Says how much longer a coupon can be collected: "剩余3天", and on the last day "剩余5:07:09". */
export class CollectingTime {
  text = '永久可领取'
  private countdown: Countdown | null = null

  constructor(private readonly coupon: Pick<Coupon, 'total_end_time' | 'total_end_time_type'>) {}

  start() {
    const { total_end_time, total_end_time_type } = this.coupon
    const end = total_end_time_type === ENDS ? parseTime(total_end_time)?.getTime() : undefined
    if (end === undefined) return
    if (end <= AppTime.milliServerNow) {
      this.text = '已过期'
      return
    }
    this.countdown = new Countdown({
      until: () => end,
      onTick: (left) => {
        this.text = left < DAY ? `剩余${clock(left)}` : `剩余${Math.floor(left / DAY)}天`
      },
      onEnd: () => {
        this.text = '已过领取时间'
      },
    })
    this.countdown.start()
  }

  stop() {
    this.countdown?.stop()
  }
}

function clock(seconds: number): string {
  const minutes = Math.floor(seconds / 60)
  return [Math.floor(minutes / 60), numberFormat(minutes % 60), numberFormat(seconds % 60)].join(':')
}
