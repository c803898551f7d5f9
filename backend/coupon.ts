/*
 * Lists the coupons for a place in the app and lets an account collect them. The coupons
 * themselves are written out in offers and built anew on each call; only the collecting is stored,
 * one record for each time. Both endpoints count these records with countOf and compare them with
 * user_receive_num, so the list and the refusal follow the same limit.
 */
import type { Coupon } from '../src/service/api/coupon.ts'
import { CouponPosition, ProductType } from '../src/service/kinds.ts'
import type * as api from '../src/service/MainService.ts'
import { DateUtl } from '../src/util/time.ts'
import { type AnswerTo, type Endpoints, refuse } from './base/endpoint.ts'
import type { Account } from './base/people.ts'
import { collection } from './base/store.ts'
import { record } from './log.ts'

/**
 * The positions serve only to filter; the list takes them off before it answers.
 */
interface Offer extends Coupon {
  positions: CouponPosition[]
}

const YUAN = 1
const PERCENT = 2

/** Every coupon that can be collected; for ever, unless it says otherwise. */
function offers(): Offer[] {
  // Counts from the moment of the call: 3 * 24 + 5 puts the end 77 hours ahead.
  const inHours = (hours: number) => DateUtl.format(new Date(Date.now() + hours * 3_600_000), 'yyyy-MM-dd HH:mm:ss')
  const always = {
    type: 1,
    preferential_type: YUAN,
    product_type: ProductType.all,
    activity_start_time: null,
    activity_end_time: null,
    activity_end_time_type: 2,
    total_end_time: null,
    total_end_time_type: 2,
    user_receive_num: 1,
    instructions: '每单限用一张，不与其他优惠同时使用。',
  }
  // The shared values are spread first, so that a coupon can replace them with its own, as the
  // third does with user_receive_num. The ids are stored in collected coupons and must keep their
  // meaning.
  return [
    {
      ...always,
      id: 1,
      name: '新人首单立减',
      condition: 300,
      preferential_line: 50,
      positions: [CouponPosition.popUp, CouponPosition.couponCentre],
      total_end_time: inHours(3 * 24 + 5),
      total_end_time_type: 1,
    },
    {
      ...always,
      id: 2,
      name: '全场满减',
      condition: 200,
      preferential_line: 20,
      positions: [CouponPosition.home, CouponPosition.couponCentre],
    },
    {
      ...always,
      id: 3,
      name: '跳岛一日游专享',
      condition: 500,
      preferential_type: PERCENT,
      preferential_line: 15,
      product_type: ProductType.tour,
      positions: [CouponPosition.couponCentre, CouponPosition.picker],
      user_receive_num: 2,
    },
    {
      ...always,
      id: 4,
      name: '接送机无门槛',
      type: 2,
      condition: 0,
      preferential_line: 15,
      product_type: ProductType.transfer,
      positions: [CouponPosition.couponCentre, CouponPosition.picker],
    },
  ]
}

/**
 * A coupon that may be had twice leaves two of these for one user.
 */
interface CollectedCoupon {
  id: number
  user_id: number
  coupon_id: number
  collected_at: string
}

export const collectedCoupons = collection<CollectedCoupon>('collectedCoupons')

/**
 * A visitor without an account has collected nothing, so each coupon counts 0.
 */
const countOf = (user: Account | undefined, coupon_id: number) =>
  user ? collectedCoupons.list({ user_id: user.id, coupon_id }).length : 0

export const endpoints: Endpoints = {
  'GET /coupon/list': ({ visitor, number, page }): AnswerTo<typeof api.couponList> => {
    const position = number('position')
    // Without a product type, coupons for every product are listed. With one, those for all
    // products stay beside those made for it.
    const product = number('product_type', ProductType.all)
    const coupons = offers()
      .filter(({ positions }) => positions.some((one) => one === position))
      .filter(({ product_type }) => !product || !product_type || product_type === product)
      .map(({ positions, ...coupon }): Coupon => ({ ...coupon, receive_num: countOf(visitor, coupon.id) }))
    // Coupon 3 allows two, so with one collected it still counts as open, and with two it moves
    // behind the open ones. The sort is stable, so within both groups the order of offers remains.
    const canBeCollected = ({ user_receive_num = 0, receive_num = 0 }: Coupon) => receive_num < user_receive_num
    // The app offers the first one: it should be one that the user can still have.
    return page(coupons.toSorted((one, other) => Number(canBeCollected(other)) - Number(canBeCollected(one))))
  },

  'GET /coupon/user_show': record('coupon'),

  'POST /coupon/receive': ({ account, number }) => {
    const id = number('id')
    // Only the id is looked up. The position in which the app showed the coupon plays no part.
    const coupon = offers().find((one) => one.id === id) ?? refuse('这张优惠券已经下架了')
    // The count is taken before the new record is added, so a limit of 1 admits a count of 0 and
    // refuses at 1.
    if (countOf(account, id) >= (coupon.user_receive_num ?? 0)) refuse('你已经领过这张券了')
    collectedCoupons.add({
      user_id: account.id,
      coupon_id: id,
      collected_at: DateUtl.format(new Date(), 'yyyy-MM-dd HH:mm:ss'),
    })
  },
}
