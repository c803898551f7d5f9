// The local back end prices its orders by this rule, too. It can't resolve imports by "@/", so these are relative.
import { type CouponTerms, discountOf, hasThreshold, takesYuanOff } from '../../service/model/couponTerms'
import { addAmounts, multiplyAmount, subtractAmount } from '../../util/money'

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

/** Why people can't choose a coupon in its sheet. A percentage without a threshold can be chosen at any amount. */
export function whyNotChosen(total: number, coupon: CouponTerms): string | undefined {
  if (applyCoupon(total, coupon) !== null) return undefined
  if (hasThreshold(coupon)) return '未达到满减条件'
  return takesYuanOff(coupon) ? '实付金额需大于减免金额' : undefined
}
