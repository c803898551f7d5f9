import type { OrderStage } from '../../../../src/service/model/orderStage.ts'
import { multiplyAmount } from '../../../../src/util/money.ts'
import { picture } from '../../../base/picture.ts'
import type { PictureName } from '../../../base/pictureNames.ts'
import { dayIn, type OrderSeed } from '../../../order/seed.ts'
import type { OrderedRide } from '../orderedRide.ts'

type Offer = readonly [id: number, title: string, picture: PictureName, price: number]

/** What the two cost that a promotion has sold. */
export const PROMOTED_PRICES = { transfer: 49.9, ferry: 339 }

const alone = [{ name: '林小满' }]
const family = [...alone, { name: '陈屿' }, { name: '陈一诺' }]

function order(
  [id, title, name, price]: Offer,
  stage: OrderStage,
  daysAgo: number,
  leavesIn: number,
  members = family,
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
    },
  }
}

export const seededTransferOrders = () => [
  order(
    [1, '普吉机场至卡塔海滩接机，七座商务车举牌等候', 'car-seven-seat', PROMOTED_PRICES.transfer],
    'toTravel',
    2,
    19,
    alone,
  ),
  order([2, '芭东至普吉机场送机，舒适轿车提前十分钟到酒店', 'car-saloon', 45], 'toReview', 21, -9),
]

export const seededFerryOrders = () => [
  order(
    [101, '查龙码头快艇出海，珊瑚岛和皇帝岛想停多久停多久', 'speedboat', PROMOTED_PRICES.ferry],
    'toConfirm',
    1,
    22,
    alone,
  ),
  order([102, '甲米长尾船半日，四座小岛慢慢逛', 'long-tail-boat', 138], 'toReview', 27, -11),
]
