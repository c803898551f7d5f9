/*
 * Takes orders for deals and combo offers and starts their payment. Both routes find the offer,
 * check that it may be bought now, and hand `openOrder` the terms in which they differ. From the
 * `price_id` sent, it finds the line and the day, which lead to a tour order or a ride order with
 * its total worked out here. A deal then records its sale and a combo adds its gifts, both before
 * payment starts.
 */
import { priceOn } from '../../../src/booking/datePrice.ts'
import { type ComboTerms, rideTotal, tourTotal } from '../../../src/booking/promotion/comboPrice.ts'
import type * as api from '../../../src/service/MainService.ts'
import { GroupStanding, ProductType, PromotionType } from '../../../src/service/model/kinds.ts'
import { isContactPhone } from '../../../src/util/text.ts'
import { type AnswerTo, type Call, type Endpoints, refuse } from '../../base/endpoint.ts'
import type { Account } from '../../base/people.ts'
import { mustBeRunning } from '../../base/period.ts'
import { refuseChanged } from '../../base/shown.ts'
import { startPayment } from '../../order/payment.ts'
import type { Order } from '../../order/store.ts'
import { orderedTravellers } from '../../personal/traveller/index.ts'
import type * as rides from '../ride/catalogue.ts'
import { rideDraft, rideOrders } from '../ride/order.ts'
import type * as tours from '../tour/line.ts'
import { isChild, tourDraft, tourOrders } from '../tour/order.ts'
import { orderGifts } from './gifts.ts'
import { standingOf } from './groups.ts'
import { dealPrices, findCombo, findDeal, sales, stockLeft } from './offers.ts'
import type { Deal, Offer } from './seed/plan.ts'
import { type Day, everydayPrices, findDay, type Line, wareOf } from './wares.ts'

/** What differs between the orders of deals and those of combo offers. */
interface Terms extends ComboTerms {
  /**
   * The day ordered is looked up among these days, so their prices are the ones charged. Deals
   * give days that are lowered already; combos give the usual ones and leave the reduction to
   * `index` and `discount`.
   */
  daysOf(line: Line): Day[]
  /** How many places on a ride, or how many adults and how many children on a tour, one order can have. */
  readonly most: number
  /**
   * Read for tours: without it the order's `contact` stays undefined, and an empty name or phone
   * in the request is no obstacle.
   */
  readonly wantsContact?: true
}

/** Only coupons that hold for every product go with a promotion. */
const couponOf = ({ number }: Call, product_type: ProductType) => ({
  user_coupon_id: number('user_coupon_id', 0),
  couponUse: { product_type },
})

function contactOf({ text }: Call) {
  const [username, phone] = [text('username'), text('phone')]
  return isContactPhone(phone) ? { username, phone } : refuse('请填写正确的中国大陆手机号')
}

/**
 * Two counts must agree with the travellers: the sum, and the number of children among them. One
 * child sent as one adult passes the first check and fails the second, which would otherwise let
 * the wrong price apply. The new `details` and `total` come after the draft, so that they replace
 * its own.
 */
function orderTour(call: Call, line: tours.Line, day: Day, terms: Terms): Order {
  const travellers = orderedTravellers(call, 'members')
  const [adults, children] = [call.number('adult_number'), call.number('child_number')]
  if (adults + children !== travellers.length) refuse('出行人或预定人数不符')
  if (travellers.filter(isChild).length !== children) refuse('成人与预定人数不符')
  const draft = tourDraft(call, line, day)
  return tourOrders.open(call.account, {
    ...draft,
    ...couponOf(call, ProductType.tour),
    details: { ...draft.details, contact: terms.wantsContact && contactOf(call) },
    total: tourTotal(
      { price: priceOn(day) ?? 0, count: adults },
      { price: priceOn(day, true) ?? 0, count: children },
      terms,
    ),
  })
}

function orderRide(call: Call, line: rides.Line, day: Day, terms: Terms): Order {
  // The day was found by `price_id` alone, so the line and the package that the form names must be
  // compared with it. A day of another line is refused here.
  if (line.id !== call.number('line_id') || line.ride.id !== call.number('package_id')) refuseChanged('该日期不可预订')
  const count = call.number('adult_number')
  const draft = rideDraft(call, line, day, count)
  return rideOrders[line.ride.type].open(call.account, {
    ...draft,
    // The coupons of ferries stand among those of the transfers.
    ...couponOf(call, ProductType.transfer),
    total: rideTotal({ price: draft.details.price, count }, terms),
  })
}

function openOrder(call: Call, offer: Offer, terms: Terms): Order {
  const { lines, isOnSale } = wareOf(offer)
  if (!isOnSale) refuse('该产品已下架')
  // The two counts are compared one by one, not as a sum: where `most` is 1, one adult with one
  // child may order, but two adults may not.
  if (Math.max(call.number('adult_number'), call.number('child_number')) > terms.most) refuse('超出了活动的限购数量')
  const { line, day } = findDay(lines, terms.daysOf, call.number('price_id'))
  return 'tour' in line ? orderTour(call, line, day, terms) : orderRide(call, line, day, terms)
}

/**
 * The order of the checks matters. A buyer is turned away first, whatever the deal's state.
 * Members of a full group then return early, past the checks of the deal's end and its stock. For
 * everybody else the deal must be running and in stock, and a group buy still refuses them, so
 * only other kinds of deal get through to the end.
 */
function mustBeAllowed(deal: Deal, account: Account): void {
  const standing = standingOf(deal, account)
  if (standing === GroupStanding.ordered) refuseChanged('每人限购一单，你已经下过单了')
  // A full group keeps its price, even if the deal has ended since.
  if (standing === GroupStanding.inFullGroup) {
    mustBeRunning({ ...deal, end_time: deal.order_end_time ?? deal.end_time })
    return
  }
  mustBeRunning(deal)
  if (!stockLeft(deal)) refuseChanged('该产品已售罄')
  if (deal.activity_type === PromotionType.groupBuy) {
    refuse(standing === GroupStanding.inOpenGroup ? '尚未拼团成功' : '尚未参与拼团')
  }
}

export const endpoints: Endpoints = {
  'POST /activity/order/pay': (call): AnswerTo<typeof api.groupOrTimeActivityPay> => {
    const deal = findDeal(call.number('combo_offer_id'))
    mustBeAllowed(deal, call.account)
    const order = openOrder(call, deal, { most: 1, daysOf: (line) => dealPrices(deal, line) })
    // `buyersOf` reads this record, so it is what lowers the stock and blocks a second order. It
    // is added once the order is open, since a refused one sells nothing, and before payment, so
    // an unpaid order counts already.
    sales.add({ activity_id: deal.id, order_id: order.order_id })
    return startPayment(call, order)
  },

  'POST /combo/order/pay': (call): AnswerTo<typeof api.comboOrderPay> => {
    const combo = findCombo(call.number('combo_offer_id'))
    mustBeRunning(combo)
    const { index, discount } = combo
    const order = openOrder(call, combo, { index, discount, most: 99, wantsContact: true, daysOf: everydayPrices })
    // The gifts take the id and the times of the main order, which therefore has to be open first.
    orderGifts(call, combo, order)
    return startPayment(call, order)
  },
}
