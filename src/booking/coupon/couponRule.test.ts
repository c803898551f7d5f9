import { expect, test } from 'vitest'
import type { CouponTerms } from '@/service/model/couponTerms'
import { applyCoupon, whyNotChosen } from './couponRule'

const yuan = (off: number | string, from?: number | string): CouponTerms => ({
  type: from === undefined ? 0 : 1,
  condition: from ?? 0,
  preferential_type: 1,
  preferential_line: off,
})
const percent = (off: number, from?: number): CouponTerms => ({ ...yuan(off, from), preferential_type: 2 })

test.each([
  [299.99, yuan(50, 300), null, '未达到满减条件'],
  [300, yuan('50.00', '300.00'), 250, undefined],
  [133.3 + 133.3 + 133.4 - 1e-13, yuan(40, 400), 360, undefined],
  [120, yuan(150, 100), -30, undefined],
  [50, yuan(50), null, '实付金额需大于减免金额'],
  [50.01, yuan(50), 0.01, undefined],
  [399.9, percent(15, 300), 339.92, undefined],
  [200, percent(100, 100), 0, undefined],
  [200, percent(100), null, undefined],
  [0, percent(10), null, undefined],
  [80, yuan('很多', '不限'), 80, undefined],
])('%d yuan with %j leave %s', (total, coupon, rest, refusal) => {
  expect(applyCoupon(total, coupon)).toBe(rest)
  expect(whyNotChosen(total, coupon)).toBe(refusal)
})
