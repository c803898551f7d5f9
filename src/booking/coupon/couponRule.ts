// The local back end prices its orders by this rule too, so the imports are ones that it can follow.
import type { Coupon } from '../../service/api/payment/coupon'
import { addAmounts, multiplyAmount, subtractAmount } from '../../util/money'

export type CouponTerms = Pick<Coupon, 'type' | 'condition' | 'preferential_type' | 'preferential_line'>

const hasThreshold = (coupon: CouponTerms) => coupon.type === 1
export const takesYuanOff = (coupon: CouponTerms) => coupon.preferential_type === 1

/** The yuan or the percent that it takes off. */
export const discountOf = (coupon: CouponTerms) => Number(coupon.preferential_line) || 0

/**
 * What is left to pay, or `null` where the coupon doesn't apply. A coupon with a threshold is tested against that alone,
 * so it can leave less than nothing.
 */
export function applyCoupon(total: number, coupon: CouponTerms): number | null {
  const discount = discountOf(coupon)
  const rest = takesYuanOff(coupon) ? subtractAmount(total, discount) : multiplyAmount(total, 1 - discount / 100)
  const applies = hasThreshold(coupon) ? addAmounts(total) >= addAmounts(coupon.condition) : rest > 0
  return applies ? rest : null
}

/** Why the picker doesn't hand a coupon over. It lets a percentage without threshold pass at any amount. */
export function whyNotChosen(total: number, coupon: CouponTerms): string | undefined {
  if (applyCoupon(total, coupon) !== null) return undefined
  if (hasThreshold(coupon)) return '未达到满减条件'
  return takesYuanOff(coupon) ? '实付金额需大于减免金额' : undefined
}
