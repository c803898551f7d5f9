import { momentOf } from '@/app/time/AppTime'
import type { Coupon } from '@/service/api/coupon'
import { ProductType } from '@/service/model/kinds'
import { DAY, HOUR, MINUTE, twoDigits } from '@/util/time'

const ENDS = 1
const LAPSED = 2

const PRODUCTS: Record<ProductType, string> = {
  [ProductType.all]: '',
  [ProductType.tour]: '套餐',
  [ProductType.transfer]: '接送机',
  [ProductType.ferry]: '包船',
  [ProductType.hotel]: '酒店',
  [ProductType.flight]: '机票',
  [ProductType.customTrip]: '定制游',
  [ProductType.goods]: '商城',
  [ProductType.visa]: '签证',
}

export function scopeLine({ product_type }: Coupon): string {
  return product_type ? `仅限${PRODUCTS[product_type] ?? '指定产品'}可用` : '全部可用'
}

/** For the small coupons of a lottery. */
export function shortScopeLine({ product_type }: Partial<Coupon>): string {
  return product_type ? `${PRODUCTS[product_type] ?? '指定产品'}可用` : '通用券'
}

export function periodLine(coupon: Coupon): string {
  const { activity_start_time: start, activity_end_time: end, activity_end_time_type } = coupon
  if (start) return `${start}至${activity_end_time_type === ENDS ? (end ?? '') : '永久'}`
  const time = (coupon.after_time ?? 0) * 1000
  if (time >= DAY) return `领券后${Math.trunc(time / DAY)}天内`
  return `领券后${Math.trunc(time / HOUR)}时${twoDigits(Math.trunc((time % HOUR) / MINUTE))}分内`
}

/** A coupon with an unreadable end hasn't ended: the back end decides. */
const hasEnded = (type: number, end: string | null, now: number) =>
  type === ENDS && (momentOf(end)?.getTime() ?? now) < now

export const isPastCollecting = (coupon: Coupon, now: number) =>
  hasEnded(coupon.total_end_time_type, coupon.total_end_time, now)

export const isPastUsing = (coupon: Coupon, now: number) =>
  !!coupon.activity_start_time && hasEnded(coupon.activity_end_time_type, coupon.activity_end_time, now)

/** For coupons that the user has. One without an end date lapses when the back end says so. */
export const hasLapsed = ({ activity_end_time_type: type, activity_end_time: end, status }: Coupon, now: number) =>
  type === ENDS ? hasEnded(type, end, now) : status === LAPSED

/** `noneLeft` is the word for a coupon that the user can't get. That button can still be tapped. */
export function collectButton(coupon: Coupon, now: number, noneLeft: string): { label: string; isOff: boolean } {
  const [allowed, collected] = [coupon.user_receive_num ?? 0, coupon.receive_num ?? 0]
  if (isPastCollecting(coupon, now)) return { label: '已过期', isOff: true }
  if (allowed === 0) return { label: noneLeft, isOff: false }
  if (allowed === collected) return { label: '已领取', isOff: true }
  return { label: collected > 0 ? '继续领取' : '领取', isOff: false }
}
