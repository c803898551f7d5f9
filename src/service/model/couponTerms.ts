/** What a coupon takes off, and from which sum on. */
export interface FullTerms {
  /** 1: only for orders from `condition` yuan on. */
  type: number
  condition: number | string
  /** 1: `preferential_line` is yuan off, else percent off. */
  preferential_type: number
  preferential_line: number | string
}

export type CouponTerms = Partial<FullTerms>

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
