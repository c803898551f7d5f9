import type { Coupon } from '@/service/api/coupon'
import * as MainService from '@/service/MainService'
import type { CouponPosition } from '@/service/model/kinds'
import { succeeds } from '../feedback/succeeds'
import { action } from '../state/action'
import { Loader } from '../state/Loader'
import { requireLogin } from './requireLogin'

/** The coupon that the app offers at one `position`, such as the home page: the first that the back end has for it. */
export class OfferedCoupon {
  readonly offers = new Loader(() => MainService.couponList({ position: this.position }))

  constructor(private readonly position: CouponPosition) {}

  /** The coupon, unless the user has it as often as is allowed. */
  get coupon(): Coupon | undefined {
    const { first } = this
    const allowed = first?.user_receive_num ?? 0
    return allowed !== 0 && allowed !== (first?.receive_num ?? 0) ? first : undefined
  }

  private get first(): Coupon | undefined {
    return this.offers.data?.result?.[0]
  }

  /** Tells the back end that the user has seen the offer. */
  readonly tellShown = (): void => {
    if (this.first) void MainService.couponUserShow({ position: this.position, id: this.first.id ?? 0 })
  }

  readonly receive = action(() => collectCoupon(this.first ?? {}, this.position))
}

/** Returns whether the user has it now. Visitors are asked to log in, and can then tap again. */
export async function collectCoupon(coupon: Partial<Coupon>, position: CouponPosition): Promise<boolean> {
  if (!requireLogin()) return false
  const { id = 0, product_type = 0 } = coupon
  return succeeds(MainService.couponReceive({ id, position, product_type }), '领取失败', { success: '领取成功' })
}
