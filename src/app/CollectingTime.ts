import { Reactive } from '@/navigation/Reactive'
import type { Coupon } from '@/service/api/coupon'
import { numberFormat, parseTime } from '@/util/time'
import { AppTime } from './AppTime'
import { Countdown } from './Countdown'

const ENDS = 1
const EXPIRED = '已过期'
const DAY = 86_400

/** Says how much longer a coupon can be collected: "剩余3天", and on the last day "剩余5:07:09". */
export class CollectingTime extends Reactive {
  text = '永久可领取'

  /** With `onEnd`, a coupon that runs out reads like one that had done so before. */
  constructor(coupon: Pick<Coupon, 'total_end_time' | 'total_end_time_type'>, onEnd?: () => void) {
    super()
    const end = coupon.total_end_time_type === ENDS ? parseTime(coupon.total_end_time)?.getTime() : undefined
    if (end === undefined) return
    this.text = EXPIRED
    if (end <= AppTime.milliServerNow) return
    new Countdown({
      until: () => end,
      onTick: (left) => {
        this.text = left < DAY ? `剩余${clock(left)}` : `剩余${Math.floor(left / DAY)}天`
      },
      onEnd: () => {
        this.text = onEnd ? EXPIRED : '已过领取时间'
        onEnd?.()
      },
    }).start()
  }
}

function clock(seconds: number): string {
  const minutes = Math.floor(seconds / 60)
  return [Math.floor(minutes / 60), numberFormat(minutes % 60), numberFormat(seconds % 60)].join(':')
}
