import { NOT_PRICED, priceOn } from '@/booking/datePrice'
import { rideTotal } from '@/booking/promotion/comboPrice'
import { GiftChoice, type PickedGift } from '@/booking/promotion/gift/GiftChoice'
import { type LineAndDay, LineDayChoice } from '@/booking/promotion/LineDayChoice'
import { formatFixed } from '@/util/money'
import type { RideOffer, RidePromotion } from './promotions'

/** What people have chosen in the sheet, with which the order form opens. */
export interface PromotedRideChoice extends LineAndDay {
  readonly gifts: readonly PickedGift[]
}

/** What people choose for a promoted ride: a line and a day, and the same for each of its gifts. */
export class PromotedRideOptionChoice extends LineDayChoice {
  private readonly offered: GiftChoice[]

  constructor(
    private readonly promotion: RidePromotion,
    private readonly record: RideOffer,
  ) {
    super((lineId) => promotion.days(record.id, lineId))
    this.offered = promotion.giftsOf(record).map((gift) => new GiftChoice(gift))
    // If there are gifts, the calendar begins folded. Open, it would push them out of sight.
    this.isUnfolded = !this.gifts.length
    void this.offer(record.lines ?? [])
    for (const gift of this.offered) void gift.load()
  }

  /** The gifts that can be had. The back end may refuse one while the sheet is open. */
  get gifts(): GiftChoice[] {
    return this.offered.filter(({ isRefused }) => !isRefused)
  }

  get total(): string {
    const { day, price } = this.date
    return day ? formatFixed(rideTotal({ price, count: 1 }, this.promotion.termsOf(this.record))) : '0'
  }

  get summary(): string {
    return [this.line?.title ?? '', ...this.gifts.flatMap(({ line }) => line?.title ?? [])].join('；')
  }

  /** What the order form is opened with, or the words for what must still be chosen. */
  get pick(): PromotedRideChoice | string {
    if (!this.result) return '请选择套餐类型和出发日期'
    if (priceOn(this.result.day) === null) return NOT_PRICED
    const gifts = this.gifts.flatMap(({ picked }) => picked ?? [])
    return gifts.length < this.gifts.length ? '请选择赠品类型和出发日期' : { ...this.result, gifts }
  }
}
