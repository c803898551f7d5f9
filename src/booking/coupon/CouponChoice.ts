import { watch } from 'vue'
import { Loader } from '@/app/state/Loader'
import { AppTime } from '@/app/time/AppTime'
import { canCollect } from '@/component/coupon/couponLines'
import { navigator } from '@/navigation/Navigator'
import { Reactive } from '@/navigation/Reactive'
import type { Coupon } from '@/service/api/coupon'
import * as MainService from '@/service/MainService'
import { CouponPosition, type ProductType } from '@/service/model/kinds'
import { subtractAmount } from '@/util/money'
import { tellNewSum } from '../pay/newSum'
import CouponSheet from './CouponSheet.vue'
import { applyCoupon } from './couponRule'

/** What is being bought, and its sum before the coupon. */
interface Purchase {
  type: ProductType
  id?: number
  total: number
}

/**
 * The coupon of an order form, shown by `CouponRow`. One that stops applying is dropped, and doesn't come back.
 *
 *     readonly coupon = new CouponChoice(() => ({ type: ProductType.tour, id, total: this.totalPrice }))
 */
export class CouponChoice extends Reactive {
  chosen: Coupon | null = null
  private readonly usable = new Loader(() => {
    const { type, id } = this.purchase()
    return MainService.myUseCoupon({ product_type: type, product_id: id })
  })

  /** Those that can still be collected in the picker. */
  private readonly offered = new Loader(() => {
    const { type, id } = this.purchase()
    return MainService.couponList({ product_type: type, product_id: id, position: CouponPosition.picker })
  })

  constructor(private readonly purchase: () => Purchase) {
    super()
    watch(
      () => this.chosen && this.rest === null,
      (isUnfit) => isUnfit && this.drop('已不满足当前优惠券使用条件'),
    )
    watch(
      () => this.usable.data,
      (held) => {
        // The list has a page at most.
        const all = held?.result && held.total <= held.result.length ? held.result : undefined
        const isGone = this.chosen && all?.every(({ id }) => id !== this.chosen?.id)
        // Unless it was an order that was refused for it.
        if (isGone) this.drop('优惠券已被使用或已失效，请核对新的金额', '这张优惠券')
      },
    )
  }

  /** What is left to pay. It can be below zero, which `payOrder` refuses. */
  get realPrice(): number {
    return this.rest ?? this.purchase().total
  }

  /** What the best coupon within reach would take off; 0 where none would. */
  get mostOff(): number {
    const { total } = this.purchase()
    const collectable = this.offered.data?.result?.filter((coupon) => canCollect(coupon, AppTime.milliServerNow))
    const rests = [...(this.usable.data?.result ?? []), ...(collectable ?? [])].map(
      (one) => applyCoupon(total, one) ?? 0,
    )
    return subtractAmount(total, Math.min(total, ...rests.filter((rest) => rest > 0)))
  }

  /** Looks for coupons, so that a form can tell of them. */
  load(): void {
    void this.usable.refresh()
    void this.offered.refresh()
  }

  /** Nothing where the coupon doesn't apply. It stays while nobody is chosen who pays. */
  private get rest(): number | null {
    const { total } = this.purchase()
    return this.chosen && total > 0 ? applyCoupon(total, this.chosen) : total
  }

  async choose(): Promise<void> {
    const coupon = await navigator.sheet(CouponSheet, this.purchase())
    if (coupon === undefined) return
    this.chosen = coupon
    if (coupon) void this.usable.refresh()
  }

  private drop(reason: string, news?: string): void {
    tellNewSum(reason, news)
    this.chosen = null
  }
}
