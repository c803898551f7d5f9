import type { Coupon } from '../../../../src/service/api/coupon.ts'
import { CouponPosition, ProductType } from '../../../../src/service/model/kinds.ts'
import type { Whole } from '../../../base/endpoint.ts'
import { DAY, dateIn, dayIn, HOUR, MINUTE, moment } from '../../../base/time.ts'

export interface Offer extends Omit<Whole<Coupon>, 'status' | 'receive_num'> {
  /** Where it can be collected. */
  positions: CouponPosition[]
  /** The only products that it holds for; without them, all of its `product_type`. */
  product_ids?: number[]
  /** What was collected before this day doesn't count for `user_receive_num`. */
  counts_from?: string
}

const NO_THRESHOLD = 2
const YUAN = 1
const PERCENT = 2

const usual = {
  type: 1,
  preferential_type: YUAN,
  product_type: ProductType.all,
  activity_start_time: null,
  activity_end_time: null,
  activity_end_time_type: 2,
  after_time: (30 * DAY) / 1000,
  total_end_time: null,
  total_end_time_type: 2,
  user_receive_num: 1,
  instructions: '每单限用一张，不与其他优惠同时使用。未支付的订单取消或超时后，优惠券原路退回。',
  positions: [CouponPosition.couponCentre, CouponPosition.picker],
}

const forHotels = { ...usual, product_type: ProductType.hotel }

const hotelOffers: Offer[] = [
  { ...forHotels, id: 41, name: '酒店满减券', condition: 600, preferential_line: 60, user_receive_num: 3 },
  {
    ...forHotels,
    id: 42,
    name: '海岛酒店立减券',
    type: NO_THRESHOLD,
    condition: 0,
    preferential_line: 30,
    product_ids: [1, 2, 3, 6, 16],
  },
  {
    ...forHotels,
    id: 43,
    name: '别墅九折券',
    condition: 800,
    preferential_type: PERCENT,
    preferential_line: 10,
    product_ids: [1, 2, 5, 9],
  },
  // An example of a coupon that takes off more than a night costs.
  { ...forHotels, id: 44, name: '骑楼客栈连住礼', condition: 100, preferential_line: 200, product_ids: [11] },
]

const endingIn = (time: number) => ({ total_end_time: moment(time), total_end_time_type: 1 })

const usableFor = (days: number) => ({
  activity_start_time: `${dayIn(-10)} 00:00:00`,
  activity_end_time: `${dayIn(days)} 23:59:59`,
  activity_end_time_type: 1,
})

const percent = { preferential_type: PERCENT }
const { all, tour, hotel, flight, transfer, ferry, goods } = ProductType

/** The product, the name, from how many yuan on (0: always) and how much off. */
type Row = [ProductType, string, condition: number, off: number, Partial<Offer>?]

const offersOf = (firstId: number, positions: CouponPosition[], rows: Row[]): Offer[] =>
  rows.map(([product_type, name, condition, preferential_line, others], place) => ({
    ...usual,
    id: firstId + place,
    type: condition ? usual.type : NO_THRESHOLD,
    positions,
    product_type,
    name,
    condition,
    preferential_line,
    ...others,
  }))

const membersDay = () => ({
  user_receive_num: dateIn(0).getDate() === 8 ? 1 : 0,
  counts_from: dayIn(0),
  instructions: '每月 8 日发放，仅限当日领取。',
})

/** What the coupon centre alone offers. */
function centreOffers(): Offer[] {
  const rows: Row[] = [
    [tour, '海岛季立减券', 800, 80, endingIn(5 * HOUR + 7 * MINUTE)],
    [hotel, '海景酒店折扣券', 0, 15, { ...percent, ...usableFor(45), ...endingIn(12.5 * DAY) }],
    [goods, '岛上好物满减券', 99, 20, { user_receive_num: 3, positions: usual.positions }],
    [flight, '机票立减券', 2000, 100, endingIn(3.5 * DAY)],
    [tour, '整点秒杀券', 300, 66, { ...endingIn(20 * MINUTE), after_time: 5400 }],
    [transfer, '落地接机券', 0, 18, endingIn(-DAY)],
    [tour, '海岛长假券', 1200, 120],
    [hotel, '高星酒店立减券', 1500, 180, usableFor(20)],
    [flight, '机票特惠券', 600, 30, { user_receive_num: 2 }],
    [goods, '椰香零食折扣券', 0, 12, { ...percent, positions: usual.positions, product_ids: [2, 10] }],
    [hotel, '酒店入住立减券', 200, 25],
    [all, '会员日通用券', 1000, 88, membersDay()],
    [transfer, '接送机立减券', 1500, 150],
    [tour, '海岛深度游折扣券', 900, 10, { ...percent, ...endingIn(6.5 * DAY) }],
    [goods, '乳胶寝具满减券', 499, 70],
    [flight, '出行季机票券', 1200, 60, endingIn(25.5 * DAY)],
    [ferry, '船票立减券', 0, 25, { positions: usual.positions }],
  ]
  return offersOf(201, [CouponPosition.couponCentre], rows)
}

/** Only the campaign pages give these coupons. Their ids begin with 701 for the lottery, and 711 for the holiday page. */
const campaignOffers: Offer[] = [
  ...offersOf(
    701,
    [],
    [
      [all, '转盘幸运券', 0, 20],
      [all, '幸运季通用券', 300, 30],
      [tour, '幸运季海岛游券', 600, 15, percent],
      [transfer, '幸运季接送机券', 0, 12],
    ],
  ),
  ...offersOf(
    711,
    [],
    [
      [all, '假期通用券', 0, 10],
      [tour, '海岛游立减券', 500, 60],
      [tour, '跳岛折扣券', 1000, 12, percent],
      [hotel, '海景酒店券', 800, 100],
      [flight, '假期机票券', 1500, 80],
      [transfer, '假期接机券', 120, 25],
    ],
  ),
]

/** Coupons that people get for points: they exchange them in the points mall, or win them in the lottery. */
const pointsOffers = offersOf(
  801,
  [],
  [
    [all, '积分通用券', 300, 20],
    [tour, '积分海岛游折扣券', 500, 8, percent],
    [hotel, '积分酒店券', 500, 50],
    [ferry, '积分船票券', 300, 30],
    [all, '好运通用券', 100, 10],
    [flight, '远行机票券', 1000, 200],
    [hotel, '远行酒店券', 0, 300],
  ],
)

/** Every coupon there is. It can be collected for ever and used for thirty days, unless it says otherwise. */
export const seededOffers = (): Offer[] => [
  {
    ...usual,
    id: 1,
    name: '新人首单立减',
    condition: 300,
    preferential_line: 50,
    positions: [CouponPosition.popUp, CouponPosition.couponCentre, CouponPosition.picker],
    ...endingIn(3 * DAY + 5 * HOUR),
  },
  {
    ...usual,
    id: 2,
    name: '全场满减',
    condition: 200,
    preferential_line: 20,
    positions: [CouponPosition.home, CouponPosition.couponCentre],
  },
  {
    ...usual,
    id: 3,
    name: '跳岛一日游专享',
    condition: 500,
    preferential_type: PERCENT,
    preferential_line: 15,
    product_type: ProductType.tour,
    user_receive_num: 2,
    after_time: (7 * DAY) / 1000,
  },
  {
    ...usual,
    id: 4,
    name: '接送机无门槛',
    type: NO_THRESHOLD,
    condition: 0,
    preferential_line: 15,
    product_type: ProductType.transfer,
  },
  ...centreOffers(),
  ...hotelOffers,
  ...campaignOffers,
  ...pointsOffers,
  {
    ...usual,
    id: 5,
    name: '攀牙湾长尾船立减',
    type: NO_THRESHOLD,
    condition: '0.00',
    preferential_line: '30.00',
    product_type: ProductType.tour,
    product_ids: [1],
    after_time: (3 * DAY) / 1000,
    instructions: '仅限攀牙湾长尾船跳岛一日游，各条线路通用。每单限用一张。',
  },
  {
    ...usual,
    id: 6,
    name: '老朋友出游礼',
    condition: '400.00',
    preferential_line: '40.00',
    product_type: ProductType.tour,
    positions: [],
  },
  {
    ...usual,
    id: 7,
    name: '生日月专属折扣',
    type: NO_THRESHOLD,
    condition: 0,
    preferential_type: PERCENT,
    preferential_line: 5,
    positions: [],
  },
  {
    ...usual,
    id: 71,
    name: '明信片寄给远方',
    condition: '10.00',
    preferential_line: '30.00',
    product_type: ProductType.goods,
    product_ids: [16],
    positions: [CouponPosition.picker],
    instructions: '仅限手绘海岛明信片，商品总额须高于减免金额。',
  },
]

/** What the first account holds, and since how many days. */
export const heldFromTheStart: { coupon_id: number; daysAgo: number; isRevoked?: true }[] = [
  { coupon_id: 6, daysAgo: 4.2 },
  { coupon_id: 7, daysAgo: 25.13 },
  { coupon_id: 203, daysAgo: 2.07 },
  { coupon_id: 204, daysAgo: 0.86 },
  { coupon_id: 206, daysAgo: 40.9 },
  { coupon_id: 215, daysAgo: 70.17, isRevoked: true },
]
