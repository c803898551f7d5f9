import { watch } from 'vue'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { Loader } from '@/app/state/Loader'
import { navigator } from '@/navigation/Navigator'
import { Reactive } from '@/navigation/Reactive'
import type { Coupon } from '@/service/api/coupon'
import * as MainService from '@/service/MainService'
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
  /** Tells whether the chosen coupon can still be used. Read again after a refused order: another phone may have used it. */
  private readonly usable = new Loader(
    () => {
      const { type, id } = this.purchase()
      return MainService.myUseCoupon({ product_type: type, product_id: id })
    },
    { refetches: 'afterRefusal' },
  )

  constructor(private readonly purchase: () => Purchase) {
    super()
    // A coupon that `keepInput` has brought back may have been used meanwhile.
    watch(
      () => this.chosen && !this.usable.data,
      (isUnchecked) => isUnchecked && this.usable.load(),
    )
    watch(
      () => this.whyUnfit,
      (words) => {
        if (!words) return
        ToastUtil.showToast(words)
        this.chosen = null
      },
    )
  }

  /** What is left to pay. It can be below zero, which `payOrder` refuses. */
  get realPrice(): number {
    return this.rest ?? this.purchase().total
  }

  /**
   * What is left after the coupon; `null` if it doesn't apply. While the total is 0, as without travellers, it isn't checked.
   */
  private get rest(): number | null {
    const { total } = this.purchase()
    return this.chosen && total > 0 ? applyCoupon(total, this.chosen) : total
  }

  private get whyUnfit(): string | undefined {
    const { chosen, usable } = this
    if (!chosen) return undefined
    if (usable.data && !usable.data.result.some(({ id }) => id === chosen.id))
      return '该优惠券已不能使用，可能已用于待付款的订单'
    return this.rest === null ? '已不满足当前优惠券使用条件' : undefined
  }

  async choose(): Promise<void> {
    const coupon = await navigator.sheet(CouponSheet, this.purchase())
    if (coupon === undefined) return
    this.chosen = coupon
    if (coupon) this.usable.setData({ result: [coupon], total: 1 })
  }
}
