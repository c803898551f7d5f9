import { ProductType, PromotionType } from '../../../../src/service/model/kinds.ts'
import { mixMoods } from '../../../base/mixMoods.ts'
import { seededRandom } from '../../../base/seededRandom.ts'
import { seededNumber } from '../../../order/seed.ts'
import { OFF_LINE_FERRY } from '../../ride/seed/ferries.ts'
import { PROMOTED_PRICES as ridePrices } from '../../ride/seed/orders.ts'
import { PROMOTED_PRICES as tourPrices } from '../../tour/seed/orders.ts'
import { tours } from '../../tour/seed/tours.ts'
import { at, type Deal, days, minutesAfterLaunch, type WareKey } from './plan.ts'

const { tour, transfer, ferry } = ProductType

export interface DealSeed extends Deal {
  /** The accounts in each of its groups. */
  readonly groups?: readonly (readonly number[])[]
  /** An order of the first account that it has sold. */
  readonly order_id?: string
}

type Sale = [id: number, type: WareKey['type'], package_id: number, price: number, more?: Partial<DealSeed>]

const flashSale = (...[id, type, package_id, price, more]: Sale): DealSeed => ({
  id,
  type,
  package_id,
  price,
  activity_type: PromotionType.flashSale,
  stock: 6 + seededRandom(id, 'stock', 40),
  ...days(-3, 2 + seededRandom(id, 'end', 6)),
  ...more,
})

const groupBuy = (...[id, type, package_id, price, more]: Sale): DealSeed =>
  flashSale(id, type, package_id, price, {
    activity_type: PromotionType.groupBuy,
    order_end_time: at(10, 22),
    join_num: 3,
    group_num: more?.groups?.length ?? 0,
    ...more,
  })

/** Open ones, full ones, and one that everybody has left. */
const MIXED_GROUPS = [[2, 3], [4, 5, 6], [7], [8, 9, 10], []]

const ofTours = (): DealSeed[] => [
  groupBuy(1, tour, 6, 1299, { isFeatured: true, groups: MIXED_GROUPS }),
  flashSale(2, tour, 16, 268, { isFeatured: true }),
  groupBuy(3, tour, 26, 1280, { isFeatured: true, groups: [[11, 1], [3]] }),
  flashSale(4, tour, 45, 598, { isFeatured: true }),
  groupBuy(5, tour, 32, 199, { isFeatured: true }),
  groupBuy(6, tour, 13, 269, {
    join_num: 4,
    groups: [
      [4, 10, 1, 7],
      [6, 13],
      [9, 2, 12],
    ],
  }),
  groupBuy(7, tour, 2, tourPrices.groupBuy, {
    ...days(-8, 3),
    groups: [[1, 4, 3], [10]],
    order_id: seededNumber(tour, 4),
  }),
  groupBuy(8, tour, 31, 1499, {
    stock: 0,
    groups: [
      [5, 8, 12],
      [2, 7, 13],
    ],
  }),
  flashSale(9, tour, 10, 89, { stock: 0 }),
  flashSale(10, tour, 27, 199, { start_time: minutesAfterLaunch(5) }),
  flashSale(11, tour, 19, 199, days(-6, -1)),
  flashSale(12, tour, 36, tourPrices.flashSale, { ...days(-12, 2), order_id: seededNumber(tour, 5) }),
  groupBuy(13, tour, 38, 1888, days(2, 8)),
]

const ofRides = (): DealSeed[] => [
  groupBuy(101, ferry, 104, 428, { isFeatured: true, groups: MIXED_GROUPS }),
  flashSale(102, transfer, 5, 49, { isFeatured: true }),
  groupBuy(103, ferry, 106, 198, { join_num: 4, groups: [[12, 7, 1], [9]] }),
  groupBuy(104, transfer, 14, 199, {
    groups: [
      [11, 1, 5],
      [3, 13],
    ],
  }),
  groupBuy(105, ferry, 101, ridePrices.ferry, { groups: [[1, 2, 4]], order_id: seededNumber(ferry, 0) }),
  flashSale(106, transfer, 1, ridePrices.transfer, { order_id: seededNumber(transfer, 0) }),
  groupBuy(107, ferry, 107, 688, { stock: 0, groups: [[4, 10, 6]] }),
  groupBuy(108, ferry, 109, 168, { ...days(-6, -1), groups: [[8, 1, 3], [5]] }),
  groupBuy(109, transfer, 16, 128, { ...days(-9, -4), order_end_time: at(-2, 22), groups: [[2, 9, 1]] }),
  flashSale(110, ferry, 110, 59, { start_time: minutesAfterLaunch(5) }),
  flashSale(111, transfer, 12, 39, { end_time: minutesAfterLaunch(10) }),
  groupBuy(112, transfer, 26, 288, { ...days(1, 7), groups: [[], []] }),
  flashSale(113, ferry, 112, 29, days(-5, -2)),
  flashSale(114, ferry, OFF_LINE_FERRY, 99),
  flashSale(115, ferry, 103, 59, { isBare: true }),
]

/** Every other tour with a price is on offer too, for about a quarter less. */
function ofOtherTours(taken: readonly Deal[]): DealSeed[] {
  const others = tours.filter(({ id, price }) => price && !taken.some(({ package_id }) => package_id === id))
  return mixMoods(others).map(({ id, price = 0 }, place) => {
    const less = Math.round((price * (70 + seededRandom(id, 'share', 15))) / 1000) * 10 - 1
    const groups = [[2 + (id % 6), 8 + (id % 5)], [13]]
    return place % 3 ? flashSale(200 + id, tour, id, less) : groupBuy(200 + id, tour, id, less, { groups })
  })
}

export const seededDeals = (): DealSeed[] => [...ofTours(), ...ofRides(), ...ofOtherTours(ofTours())]
