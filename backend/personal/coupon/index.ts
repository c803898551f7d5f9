import { applyCoupon } from '../../../src/booking/coupon/couponRule.ts'
import type { Coupon } from '../../../src/service/api/coupon.ts'
import type * as api from '../../../src/service/MainService.ts'
import { CouponPosition, ProductType } from '../../../src/service/model/kinds.ts'
import { ofAccount } from '../../base/belongings.ts'
import { type AnswerTo, type Call, type Endpoints, refuse, type Whole } from '../../base/endpoint.ts'
import { type Account, accounts } from '../../base/people.ts'
import { refuseChanged } from '../../base/shown.ts'
import { dailyCollection } from '../../base/store.ts'
import { DAY, dayIn, hasPassed, moment } from '../../base/time.ts'
import { record } from '../../base/usageLog.ts'
import { heldFromTheStart, type Offer, seededOffers } from './seed/coupons.ts'

interface CollectedCoupon {
  readonly id: number
  readonly user_id: number
  readonly coupon_id: number
  readonly collected_at: string
  /** When it can be used; without an end, for ever. */
  readonly starts_at: string
  readonly ends_at: string | null
  /** The number of the order that it went into. */
  readonly spent_on: string | null
  /** The operator ended it. */
  readonly isRevoked?: true
}

/** The product that a coupon is for. Promotions and flights have no id; promotions take only general coupons. */
export interface CouponUse {
  product_type: ProductType
  product_id?: number
}

/** Made once a day, not for each request: a deadline such as "in two hours" would never come. */
const catalogue = dailyCollection('couponOffers', seededOffers)

const offers = () => catalogue.list()

const isOver = (offer: Pick<Coupon, 'total_end_time' | 'total_end_time_type'>) =>
  offer.total_end_time_type === 1 && hasPassed(offer.total_end_time)

/** The tabs of the coupon centre go by the product; the first has all. */
const tabs = [
  { name: '精选', paging_id: null },
  { name: '海岛游', paging_id: ProductType.tour },
  { name: '酒店', paging_id: ProductType.hotel },
  { name: '机票', paging_id: ProductType.flight },
  { name: '接送机', paging_id: ProductType.transfer },
  { name: '岛上好物', paging_id: ProductType.goods },
]

export const findOffer = (id: number) => offers().find((offer) => offer.id === id) ?? refuse('这张优惠券已经下架了')

function collected(user_id: number, offer: Offer, ago = 0): Omit<CollectedCoupon, 'id'> {
  const period = offer.activity_start_time
    ? {
        starts_at: offer.activity_start_time,
        ends_at: offer.activity_end_time_type === 1 ? offer.activity_end_time : null,
      }
    : { starts_at: moment(-ago), ends_at: moment((offer.after_time ?? 0) * 1000 - ago) }
  return { user_id, coupon_id: offer.id, collected_at: moment(-ago), ...period, spent_on: null }
}

export const collectedCoupons = ofAccount<CollectedCoupon>('collectedCoupons', () =>
  heldFromTheStart.map(({ coupon_id, daysAgo, isRevoked }, index) => ({
    id: index + 1,
    ...collected(1, findOffer(coupon_id), daysAgo * DAY),
    ...(isRevoked && { isRevoked, ends_at: null }),
  })),
)

export function countOf(user: Account | undefined, coupon_id: number): number {
  if (!user) return 0
  const { counts_from = '' } = findOffer(coupon_id)
  return collectedCoupons.list({ user_id: user.id, coupon_id }).filter((one) => one.collected_at >= counts_from).length
}

const isOfType = (offer: Offer, type: ProductType) => !type || !offer.product_type || offer.product_type === type

type TypeOf = (product_id: number) => ProductType | undefined

const ownTypes = new Map<ProductType, TypeOf>()

/** The app asks for a ferry's coupons as if it were a transfer. `typeOf` tells by its id which of the two it is. */
export function sellsUnder(product_type: ProductType, typeOf: TypeOf): void {
  ownTypes.set(product_type, typeOf)
}

const soldAs = ({ product_type, product_id = 0 }: CouponUse) =>
  ownTypes.has(product_type) ? ownTypes.get(product_type)?.(product_id) : product_type

function holdsFor(offer: Offer, use: CouponUse): boolean {
  if (!offer.product_type) return true
  if (!use.product_id && use.product_type !== ProductType.flight) return false
  return offer.product_type === soldAs(use) && (offer.product_ids?.includes(use.product_id ?? 0) ?? true)
}

const canBeCollected = (offer: Offer, viewer: Account | undefined) =>
  !isOver(offer) && countOf(viewer, offer.id) < offer.user_receive_num

/** The lowest price with a coupon that this person has, or can have in the product's picker; nothing if none lowers it. */
export function bestCouponPrice(use: CouponUse, total: number, viewer: Account | undefined): number | undefined {
  const held = viewer ? usableCoupons(viewer, use).map(({ coupon_id }) => findOffer(coupon_id)) : []
  const offered = offers().filter(
    (offer) => offer.positions.includes(CouponPosition.picker) && holdsFor(offer, use) && canBeCollected(offer, viewer),
  )
  return [...held, ...offered]
    .map((offer) => applyCoupon(total, offer) ?? 0)
    .filter((rest) => rest > 0)
    .sort((one, other) => one - other)[0]
}

/** The coupon as `receiver` sees it. */
export const offeredCoupon = (offer: Offer, receiver: Account | undefined): Whole<Coupon> => {
  const { positions, product_ids, counts_from, ...coupon } = offer
  return { ...coupon, receive_num: countOf(receiver, offer.id), status: 0 }
}

const hasExpired = ({ isRevoked, ends_at }: CollectedCoupon) => isRevoked ?? hasPassed(ends_at)

/** The user's own coupons, by the `status` that the app asks for: usable, expiring within a week, expired. */
const heldLists: ((held: CollectedCoupon) => boolean)[] = [
  (held) => !hasExpired(held),
  (held) => !hasExpired(held) && held.ends_at !== null && held.ends_at <= moment(7 * DAY),
  hasExpired,
]

function asHeldCoupon(held: CollectedCoupon): Whole<Coupon> {
  const { id, user_id, coupon_id, starts_at, ends_at } = held
  return {
    ...offeredCoupon(findOffer(coupon_id), accounts.find(user_id)),
    id,
    activity_start_time: starts_at,
    activity_end_time: ends_at,
    activity_end_time_type: ends_at ? 1 : 2,
    status: hasExpired(held) ? 2 : 0,
  }
}

function usableCoupons(account: Account, use: CouponUse): CollectedCoupon[] {
  return collectedCoupons
    .list({ user_id: account.id, spent_on: null })
    .filter((held) => hasPassed(held.starts_at) && !hasExpired(held))
    .filter((held) => holdsFor(findOffer(held.coupon_id), use))
}

/** What is left to pay with one of the user's coupons, or with none (0). Refuses a coupon that can't be used for this. */
export function priceWithCoupon(account: Account, user_coupon_id: number, use: CouponUse, total: number): number {
  if (!user_coupon_id) return total
  const held =
    usableCoupons(account, use).find(({ id }) => id === user_coupon_id) ?? refuseChanged('这张优惠券不能使用')
  const rest = applyCoupon(total, findOffer(held.coupon_id)) ?? refuse('未达到优惠券的使用条件')
  return rest < 0 ? refuse('优惠券使用错误') : rest
}

/** Doesn't check who may have the coupon: the campaign pages and the points have rules of their own for that. */
export function giveCoupon({ id }: Account, coupon_id: number): void {
  collectedCoupons.add(collected(id, findOffer(coupon_id)))
}

export function spendCoupon(user_coupon_id: number, order_id: string): void {
  collectedCoupons.change({ id: user_coupon_id }, { spent_on: order_id })
}

export function giveBackCoupon(order_id: string): void {
  for (const held of collectedCoupons.list({ spent_on: order_id })) collectedCoupons.change(held, { spent_on: null })
}

/** Which coupon has popped up for whom today. Only kept in memory: mere visits write nothing to the database. */
const popUps = new Set<string>()
const popUpOf = ({ sender }: Call, coupon_id: number) => JSON.stringify([sender, coupon_id, dayIn(0)])

const useOf = ({ number }: Call): CouponUse => ({
  product_type: number('product_type', ProductType.all),
  product_id: number('product_id', 0),
})

export const endpoints: Endpoints = {
  'GET /coupon/list': (call): AnswerTo<typeof api.couponList> => {
    const position = call.number('position')
    const use = useOf(call)
    const tab = call.number('paging_id', 0)
    const listed = offers()
      .filter(({ positions }) => positions.includes(position))
      .filter(({ id }) => position !== CouponPosition.popUp || !popUps.has(popUpOf(call, id)))
      .filter(({ product_type }) => !tab || product_type === tab)
      .filter((offer) =>
        position === CouponPosition.picker ? holdsFor(offer, use) : isOfType(offer, use.product_type),
      )
    // In the centre a card keeps its place when it is collected.
    // Elsewhere the app offers the first one: it should be one that the user can still have.
    const rank = (offer: Offer) =>
      Number(position !== CouponPosition.couponCentre && canBeCollected(offer, call.viewer))
    const sorted = listed.toSorted((one, other) => rank(other) - rank(one))
    return call.page(sorted, (offer) => offeredCoupon(offer, call.viewer))
  },

  'GET /coupon/use': (call): AnswerTo<typeof api.myUseCoupon> =>
    call.page(usableCoupons(call.account, useOf(call)).toReversed(), asHeldCoupon),

  'GET /coupon/paging': ({ page }): AnswerTo<typeof api.couponTabs> => page(tabs),

  'GET /coupon/hold': ({ account, number, page }): AnswerTo<typeof api.myCoupon> =>
    page(
      collectedCoupons
        .list({ user_id: account.id, spent_on: null })
        .filter(heldLists[number('status')] ?? refuse('没有这种状态'))
        .sort((one, other) => other.collected_at.localeCompare(one.collected_at) || other.id - one.id)
        .map(asHeldCoupon),
    ),

  'GET /coupon/user_show': (call) => {
    record('coupon')(call)
    if (call.number('position') === CouponPosition.popUp) popUps.add(popUpOf(call, call.number('id')))
  },

  'POST /coupon/receive': ({ account, number }) => {
    const offer = findOffer(number('id'))
    if (!offer.positions.length || !offer.user_receive_num) refuse('这张优惠券不能领取')
    if (isOver(offer)) refuse('已过领取时间')
    if (countOf(account, offer.id) >= offer.user_receive_num) refuse('你已经领过这张券了')
    collectedCoupons.add(collected(account.id, offer))
  },
}
