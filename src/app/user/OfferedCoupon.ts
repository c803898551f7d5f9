import type { Coupon } from '@/service/api/coupon'
import * as MainService from '@/service/MainService'
import { dataOf } from '@/service/model/BaseModel'
import type { CouponPosition } from '@/service/model/kinds'
import { succeeds } from '../feedback/succeeds'
import { action } from '../state/action'
import { requireLogin } from './requireLogin'

/** The coupon that a place in the app offers to whoever comes by: the first one meant for it. */
export class OfferedCoupon {
  coupon: Coupon | null = null

  constructor(private readonly position: CouponPosition) {}

  /** Returns whether there is one; an older one stays when there isn't. It counts as shown once its place is `seen`. */
  async load(seen = Promise.resolve()): Promise<boolean> {
    const coupon = dataOf(await MainService.couponList({ position: this.position }))?.result?.[0]
    if (!coupon) return false
    this.coupon = coupon
    void seen.then(() => MainService.couponUserShow({ position: this.position, id: coupon.id ?? 0 }))
    return true
  }

  get canBeReceived(): boolean {
    const allowed = this.coupon?.user_receive_num ?? 0
    return allowed !== 0 && allowed !== (this.coupon?.receive_num ?? 0)
  }

  readonly receive = action(() => collectCoupon(this.coupon ?? {}, this.position))
}

/** Returns whether the user has it now. Visitors are asked to log in, and can then tap again. */
export async function collectCoupon(coupon: Partial<Coupon>, position: CouponPosition): Promise<boolean> {
  if (!requireLogin()) return false
  const { id = 0, product_type = 0 } = coupon
  return succeeds(MainService.couponReceive({ id, position, product_type }), '领取失败', '领取成功')
}
