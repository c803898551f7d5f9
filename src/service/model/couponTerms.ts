import type { Coupon } from '../api/payment/coupon'

/** What a coupon takes off, and from which sum on. */
export type CouponTerms = Partial<Pick<Coupon, 'type' | 'condition' | 'preferential_type' | 'preferential_line'>>

export const hasThreshold = (coupon: CouponTerms) => coupon.type === 1
export const takesYuanOff = (coupon: CouponTerms) => coupon.preferential_type === 1

/** The yuan or the percent that it takes off. */
export const discountOf = (coupon: CouponTerms) => Number(coupon.preferential_line) || 0

/** As it is printed: "50" yuan, or "8.5" for fifteen percent, which is said as 8.5折. */
export function couponWorth(coupon: CouponTerms): { readonly number: string; readonly isYuan: boolean } {
  const [discount, isYuan] = [discountOf(coupon), takesYuanOff(coupon)]
  return { number: isYuan ? String(Math.trunc(discount)) : (10 - discount / 10).toFixed(1), isYuan }
}

export const conditionLine = (coupon: CouponTerms, unconditional = '无门槛使用'): string =>
  hasThreshold(coupon) ? `满 ${Math.trunc(Number(coupon.condition) || 0)}可用` : unconditional
