/*
 * Builds the orders for rides that an account starts with, two for transfers and two for ferries.
 * Each order carries its own title, picture and price instead of reading them from the ride, so it
 * can differ from today's offer: ferry 101 was sold for 339, though its plan says 420.
 */
import type { OrderStage } from '../../../../src/service/model/orderStage.ts'
import { multiplyAmount } from '../../../../src/util/money.ts'
import { picture } from '../../../base/picture.ts'
import type { PictureName } from '../../../base/pictureNames.ts'
import { dayIn } from '../../../base/time.ts'
import type { OrderSeed } from '../../../order/seed.ts'
import type { OrderedRide } from '../orderedRide.ts'

type Offer = readonly [id: number, title: string, picture: PictureName, price: number]

/** What the two orders cost that promotions have sold. */
export const PROMOTED_PRICES = { transfer: 49.9, ferry: 339 }

const alone = [{ name: '林小满' }]
/**
 * The contact person comes first, then two more, so a family order is for three places.
 */
const family = [...alone, { name: '陈屿' }, { name: '陈一诺' }]

/**
 * The total is the price for each member: 45 for three makes 135. A negative leavesIn puts the
 * journey in the past, so 21 and -9 mean ordered three weeks ago and travelled nine days ago.
 * Fields in more are spread last and win over the defaults.
 */
function order(
  [id, title, name, price]: Offer,
  stage: OrderStage,
  daysAgo: number,
  leavesIn: number,
  members = family,
  more: Partial<OrderedRide> = {},
): OrderSeed<OrderedRide> {
  return {
    stage,
    daysAgo,
    product_id: id,
    title,
    total: multiplyAmount(price, members.length),
    details: {
      picture: picture(name),
      date: dayIn(leavesIn),
      price,
      members,
      username: '林小满',
      phone: '13800138000',
      ...more,
    },
  }
}

/**
 * A function, so that the travel dates are worked out when it is called and not when the module
 * loads.
 */
export const seededTransferOrders = () => [
  order(
    [1, '普吉机场至卡塔海滩接机，七座商务车举牌等候', 'car-seven-seat', PROMOTED_PRICES.transfer],
    'toTravel',
    2,
    19,
    alone,
    {
      line_title: '七座商务车，接机',
      journey: { flight: 'MU8647 23:40', from: '普吉国际机场', to: '卡塔海滩 望海别院' },
    },
  ),
  order([2, '芭东至普吉机场送机，舒适轿车提前十分钟到酒店', 'car-saloon', 45], 'toReview', 21, -9, family, {
    line_title: '五座轿车，送机',
    journey: { flight: 'HO1346 15:05', from: '芭东海滩 白沙花园酒店', to: '普吉国际机场' },
  }),
]

export const seededFerryOrders = () => [
  order(
    [101, '查龙码头快艇出海，珊瑚岛和皇帝岛想停多久停多久', 'speedboat', PROMOTED_PRICES.ferry],
    'toConfirm',
    1,
    22,
    alone,
    { line_title: '双引擎快艇，半日 4 小时' },
  ),
  order([102, '甲米长尾船半日，四座小岛慢慢逛', 'long-tail-boat', 138], 'toReview', 27, -11, family, {
    line_title: '传统长尾船，上午出发',
  }),
]
