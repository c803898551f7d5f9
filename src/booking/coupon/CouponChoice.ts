import { watch } from 'vue'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { navigator } from '@/navigation/Navigator'
import { Reactive } from '@/navigation/Reactive'
import type { Coupon } from '@/service/api/coupon'
import type { ProductType } from '@/service/model/kinds'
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

  constructor(private readonly purchase: () => Purchase) {
    super()
    watch(
      () => this.chosen && this.rest === null,
      (isUnfit) => {
        if (!isUnfit) return
        ToastUtil.showToast('已不满足当前优惠券使用条件')
        this.chosen = null
      },
    )
  }

  /** What is left to pay. It can be below zero, which `payOrder` refuses. */
  get realPrice(): number {
    return this.rest ?? this.purchase().total
  }

  /** Nothing where the coupon doesn't apply. It stays while nobody is chosen who pays. */
  private get rest(): number | null {
    const { total } = this.purchase()
    return this.chosen && total > 0 ? applyCoupon(total, this.chosen) : total
  }

  async choose(): Promise<void> {
    const coupon = await navigator.sheet(CouponSheet, this.purchase())
    if (coupon !== undefined) this.chosen = coupon
  }
}
