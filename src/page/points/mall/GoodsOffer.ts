import { SaleClock } from '@/booking/promotion/SaleClock'
import { Reactive } from '@/navigation/Reactive'
import type { PointsGoods } from '@/service/api/points'
import { parseTime } from '@/util/time'

/** `untimed`: there is no discount, or one that always holds. */
export type DiscountState = 'running' | 'over' | 'coming' | 'soldOut' | 'untimed'
export type ExchangeState = 'running' | 'over' | 'coming' | 'soldOut' | 'permanent'

type Time = string | null | undefined

/** If the start or the end is missing or can't be read, the period has no limit on that side. */
const periodOf = (start: Time, end: Time) => ({
  start_time: start && parseTime(start) ? start : '2000-01-01',
  end_time: end && parseTime(end) ? end : '2999-01-01',
})

/** What goods cost now, and whether people can exchange points for them. Both change by the server's clock. */
export class GoodsOffer extends Reactive {
  private readonly discount: SaleClock
  private readonly window: SaleClock

  constructor(
    private readonly find: () => Partial<PointsGoods> | undefined,
    /** `mindsSoldOut`: goods that are sold out show their full price, although a timed discount still runs. */
    private readonly options: { readonly mindsSoldOut?: boolean } = {},
  ) {
    super()
    this.discount = new SaleClock(() =>
      this.isTimed ? periodOf(this.goods.discount_start_time, this.goods.discount_end_time) : undefined,
    )
    this.window = new SaleClock(() =>
      this.isPermanent ? undefined : periodOf(this.goods.conversion_start_time, this.goods.conversion_end_time),
    )
  }

  get isPermanent(): boolean {
    return String(this.goods.conversion_time_type) === '1'
  }

  get stockLeft(): number {
    return (this.goods.inventory ?? 0) - (this.goods.received ?? 0)
  }

  get exchangesLeft(): number {
    return (this.goods.exchange ?? 0) - (this.goods.order_num ?? 0)
  }

  get discountState(): DiscountState {
    if (!this.isTimed) return 'untimed'
    const { phase } = this.discount
    return phase === 'running' && this.options.mindsSoldOut && this.stockLeft <= 0 ? 'soldOut' : phase
  }

  get exchangeState(): ExchangeState {
    if (this.isPermanent) return 'permanent'
    return this.stockLeft <= 0 ? 'soldOut' : this.window.phase
  }

  get isDiscounted(): boolean {
    return this.goods.discount_type === 1 && ['running', 'untimed'].includes(this.discountState)
  }

  get price(): number {
    return (this.isDiscounted ? this.goods.discount : this.goods.points) ?? 0
  }

  /** The seconds until the discount ends. 0 if it has no end, or doesn't run. */
  get secondsLeft(): number {
    const isCounting = this.isTimed && this.discount.phase === 'running' && parseTime(this.goods.discount_end_time)
    return isCounting ? this.discount.left : 0
  }

  /** Why the goods can't be exchanged now. The button shows these words. */
  get refusal(): string | undefined {
    if (this.exchangesLeft <= 0) return '没有兑换次数了'
    const refusals: Partial<Record<ExchangeState, string>> = {
      over: '已到期',
      soldOut: '已被抢完，下次再来吧',
      coming: '活动暂未开始',
    }
    return refusals[this.exchangeState]
  }

  private get goods(): Partial<PointsGoods> {
    return this.find() ?? {}
  }

  private get isTimed(): boolean {
    return this.goods.discount_type === 1 && this.goods.discount_time_type === 0
  }
}
