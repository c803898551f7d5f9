import type { OrderStage } from '../../../../src/service/model/orderStage.ts'
import { PaymentStatus } from '../../../../src/service/model/orderStage.ts'
import { addAmounts } from '../../../../src/util/money.ts'
import { picture } from '../../../base/picture.ts'
import { dayIn } from '../../../base/time.ts'
import type { OrderSeed } from '../../../order/seed.ts'
import { lengthOf, linesOf } from '../line.ts'
import type { TourOrder } from '../tourOrder.ts'
import { tours } from './tours.ts'

type Seed = OrderSeed<TourOrder>

/** `promotedPrice`: what its one traveller paid in a promotion. */
type More = Partial<Seed> & { promotedPrice?: number }

/** What the two orders cost that promotions have sold. */
export const PROMOTED_PRICES = { groupBuy: 469, flashSale: 2980 }

const buyer = { id: 1, name: '林小满' }
const companion = { id: 2, name: '陈屿' }

function order(
  id: number,
  stage: OrderStage,
  daysAgo: number,
  leavesIn: number,
  { promotedPrice, ...more }: More = {},
): Seed {
  const tour = tours.find((one) => one.id === id)
  const line = tour && linesOf(tour)[0]
  if (!line || !tour.price) throw new Error(`Tour ${id} can't be ordered`)
  const price = more.isGift ? 0 : tour.price + line.extra
  const members = promotedPrice
    ? [{ ...buyer, price: promotedPrice }]
    : [buyer, companion].map((member) => ({ ...member, price }))
  return {
    stage,
    daysAgo,
    product_id: id,
    title: tour.title,
    total: addAmounts(...members.map((member) => member.price)),
    details: {
      line_id: line.id,
      line_title: line.title,
      picture: picture(tour.picture),
      date: dayIn(leavesIn),
      days: lengthOf(tour),
      members,
    },
    ...more,
  }
}

/** The tours whose orders wait for a review: more than a page of that list holds. */
const NOT_REVIEWED = [5, 27, 7, 9, 30, 8, 34, 13, 12, 14, 37, 16, 17, 20, 19, 21, 23, 24, 28, 31, 32, 41, 39, 42]

export const seededTourOrders = (): Seed[] => [
  order(1, 'unpaid', 0, 12),
  order(18, 'toConfirm', 1, 15, { remark: '有一位不吃辣，麻烦晚餐分开准备。' }),
  order(6, 'toTravel', 3, 20),
  order(10, 'toTravel', 3, 21, { isGift: true }),
  order(2, 'toTravel', 5, 4, { promotedPrice: PROMOTED_PRICES.groupBuy }),
  order(36, 'underWay', 9, -1, { promotedPrice: PROMOTED_PRICES.flashSale }),
  order(33, 'refunding', 7, 30),
  order(26, 'cancelled', 11, 9),
  order(15, 'cancelled', 11, 10, { isGift: true }),
  order(40, 'cancelled', 14, 25, { status: PaymentStatus.expired }),
  order(4, 'refunded', 18, 6),
  order(3, 'completed', 24, -12),
  order(11, 'completed', 60, -40, { invoice_id: 1 }),
  ...NOT_REVIEWED.map((id, place) => order(id, 'toReview', 16 + place * 17, -5 - place * 17)),
]
