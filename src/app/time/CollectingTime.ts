import { Reactive } from '@/navigation/Reactive'
import type { Coupon } from '@/service/api/coupon'
import { daysIn, hoursAndTime } from '@/util/time'
import { AppTime, momentOf } from './AppTime'
import { Countdown } from './Countdown'

const ENDS = 1
const EXPIRED = '已过期'

/** Says how much longer a coupon can be collected: "剩余3天", and on the last day "剩余5:07:09". */
export class CollectingTime extends Reactive {
  text = '永久可领取'

  /** `onEnd` is for the list of coupons: there a coupon whose time runs out then looks like those that had expired before. */
  constructor(coupon: Pick<Coupon, 'total_end_time' | 'total_end_time_type'>, onEnd?: () => void) {
    super()
    const end = coupon.total_end_time_type === ENDS ? momentOf(coupon.total_end_time)?.getTime() : undefined
    if (end === undefined) return
    this.text = EXPIRED
    if (end <= AppTime.milliServerNow) return
    new Countdown({
      until: () => end,
      onTick: (left) => {
        this.text = `剩余${daysIn(left) > 0 ? `${daysIn(left)}天` : hoursAndTime(left)}`
      },
      onEnd: () => {
        this.text = onEnd ? EXPIRED : '已过领取时间'
        onEnd?.()
      },
    }).start()
  }
}
