/*
 * Holds the catalogue of things that can be exchanged for points, as compact rows that seededGoods
 * turns into full Goods. A row carries what is particular to it, and seededGoods adds the id, the
 * wrapping of posted things and the defaults. The rows come from a function, so periods and
 * windows are worked out relative to the moment of each call. The ids follow from the order of the
 * rows, and the seeded history names goods by those ids.
 */
import { fromDayToDay, type Period } from '../../../base/period.ts'
import type { PictureName } from '../../../base/pictureNames.ts'
import { DAY, HOUR, MINUTE, moment } from '../../../base/time.ts'
import { coupon, type Gift, money, pack, posted } from './gifts.ts'

export const categories = [
  { id: 1, name: '热门兑换' },
  { id: 2, name: '出行好物' },
  { id: 3, name: '海岛风味' },
  { id: 4, name: '优惠券' },
  { id: 5, name: '纪念品' },
  { id: 6, name: '联名限定' },
]

/**
 * No row below is filed under 1, nor under 6, so comparing a row's category with HOT finds
 * nothing.
 */
export const HOT = 1
/**
 * These must stay equal to the ids in categories; the rows use no other categories than these
 * four.
 */
const [TRAVEL, TASTE, COUPONS, SOUVENIRS] = [2, 3, 4, 5]

export interface Goods {
  readonly id: number
  readonly category: number
  readonly gift: Gift
  readonly about: string
  /**
   * The tuple type demands at least one picture, so code that takes the first one needs no check
   * for an empty list.
   */
  readonly pictures: readonly [PictureName, ...PictureName[]]
  readonly points: number
  /** Without a period it has no end. */
  readonly discount?: { readonly points: number; readonly period?: Period }
  /** When it can be exchanged; without one, always. */
  readonly window?: Period
  /**
   * seededGoods fills in 300 where a row gives none, which is above the highest default for
   * received, 229. Two rows set both to the same number, 50 and 80.
   */
  readonly inventory: number
  /** How often people without an account here have exchanged it. */
  readonly received: number
  /** How often a user can exchange it. */
  readonly times: number
}

/**
 * Takes offsets from now, negative for the past, while fromDayToDay takes numbers of days. For
 * example, between(-2 * DAY, 30 * HOUR) began two days ago and ends in thirty hours.
 */
const between = (start: number, end: number): Period => ({ start_time: moment(start), end_time: moment(end) })

/**
 * The three coupons are constants because each is offered alone and again inside the pack. Alone
 * they cost 200 + 500 + 300 = 1000 points and the pack costs 800; its text promises the difference
 * of 200, so a change to one of these prices must be carried over to that text.
 */
const generalCoupon = coupon('满300减20通用券', 801)
const hotelCoupon = coupon('满500减50酒店券', 803)
const ferryCoupon = coupon('满300减30船票券', 804)

/**
 * A plain string as the gift is short for something sent by post. The last, optional member
 * overrides the defaults that seededGoods sets.
 */
type Row = [category: number, Gift | string, points: number, Goods['pictures'], about: string, Partial<Goods>?]

// biome-ignore format: one line for each
const rows = (): Row[] => [
  [TRAVEL, '海岛贴纸 20 寸登机箱，静音万向轮', 19800, ['suitcase', 'airport-hall', 'plane-in-the-air'], '箱体只有 2.6 公斤，可以直接带上飞机，随箱附一套海岛贴纸。', { inventory: 20, received: 13, times: 1 }],
  [TRAVEL, '记忆棉 U 形旅行枕套装，附遮光眼罩', 2400, ['neck-pillow', 'plane-in-the-air'], '慢回弹记忆棉，枕套可以拆洗，红眼航班也能睡个好觉。', { discount: { points: 1800, period: between(-2 * DAY, 30 * HOUR) }, window: fromDayToDay(-20, 25) }],
  [SOUVENIRS, '鸡蛋花香薰精油三支装，附扩香木片', 2600, ['essential-oils', 'spa'], '鸡蛋花、香茅和薰衣草各 10 毫升，把度假村的气味带回家。', { discount: { points: 1999, period: between(-DAY, 48 * MINUTE) } }],
  [TRAVEL, '大视野防雾浮潜面镜套装，含干式呼吸管', 4800, ['diving-mask', 'coral-garden-turtle'], '钢化镜片和软硅胶裙边，第一次浮潜也不容易进水。', { discount: { points: 3600, period: between(2 * DAY, 5 * DAY) } }],
  [TRAVEL, '珊瑚色晴雨两用伞，黑胶防晒', 1500, ['umbrella'], '挡得住正午的太阳，也挡得住午后的阵雨。', { discount: { points: 1200 } }],
  [SOUVENIRS, '手绘海岛明信片一套 12 张', 260, ['postcards', 'emerald-bay-longtail'], '十二处海岛风景，厚卡纸印刷，背面留足了写字的地方。', { inventory: 2000, received: 846, times: 5 }],
  [COUPONS, generalCoupon, 200, ['goods-coupon'], '沐程的全部产品都能用，订单满 300 元减 20 元，30 天内有效。', { inventory: 9999, received: 3120, times: 3 }],
  [TASTE, '厚切芒果干两袋装，不加色素', 680, ['dried-mango', 'fruit-plate'], '整片果肉低温烘干，每袋 200 克。', { window: fromDayToDay(-6, 8) }],
  [COUPONS, pack('出行礼包：通用券、酒店券和船票券', generalCoupon, hotelCoupon, ferryCoupon), 800, ['goods-gift-pack'], '一次得到三张券，比分开兑换少花 200 积分，30 天内有效。', { times: 1 }],
  [SOUVENIRS, '小象毛绒玩偶，保护营纪念款', 3200, ['plush-elephant'], '坐高 25 厘米，和大象保护营一起设计。', { window: fromDayToDay(-10, 10), inventory: 50, received: 50 }],
  [TRAVEL, '宽檐草编遮阳帽，可折叠', 1680, ['straw-hat'], '卷起来放进背包，拿出来还是原来的样子。', { window: fromDayToDay(1, 15), received: 0 }],
  [TASTE, '高山乌龙茶礼罐 120 克', 1980, ['tea-tin', 'tea-hills-mist'], '春天采的嫩叶，冷泡也好喝。', { window: fromDayToDay(-30, -1) }],
  [COUPONS, hotelCoupon, 500, ['goods-hotel-coupon'], '国内和国际酒店都能用，订单满 500 元减 50 元，30 天内有效。'],
  [TRAVEL, '10 升漂流防水袋，带肩带', 1100, ['dry-bag', 'speedboat'], '卷口三折就能防水，跳岛时装手机和干衣服正好。'],
  [TASTE, '手工椰蓉脆饼铁盒装', 560, ['coconut-biscuits'], '用新鲜椰丝烤成，一盒 24 片，独立包装。'],
  [SOUVENIRS, '海岛冰箱贴四枚装', 420, ['fridge-magnets'], '树脂手工上色，每一枚是一座岛。', { times: 3 }],
  [COUPONS, money(5), 600, ['goods-red-envelope'], '兑换后直接存入钱包，余额满 50 元可以提现。'],
  [TRAVEL, '全球通用转换插头，带快充口', 2200, ['power-adapter'], '150 多个国家和地区通用，可以同时给三台设备充电。', { inventory: 80, received: 80 }],
  [TASTE, '山地日晒咖啡豆 250 克', 1360, ['coffee-beans', 'coffee'], '中度烘焙，有热带水果和可可的味道，寄出前一周内烘好。'],
  [COUPONS, ferryCoupon, 300, ['goods-ferry-coupon'], '船票专用，订单满 300 元减 30 元，30 天内有效。'],
  [SOUVENIRS, '天然贝壳项链，手工编绳', 880, ['shell-necklace'], '每一枚贝壳的花纹都不一样，绳长可以调节。'],
  [TRAVEL, '条纹速干沙滩巾 160 厘米', 980, ['beach-towel'], '不沾沙，拧一拧半小时就干。'],
  [COUPONS, coupon('海岛游 92 折券', 802), 900, ['goods-discount'], '海岛游产品专用，订单满 500 元可用，30 天内有效。'],
  [TRAVEL, '不锈钢保温杯 500 毫升', 1750, ['water-bottle'], '保冷 24 小时，保温 12 小时，杯盖可以单手打开。'],
  [SOUVENIRS, '花果手工皂三块装', 520, ['soap'], '椰子油冷制，芒果、茉莉和海盐各一块。'],
  [TRAVEL, '玳瑁纹偏光太阳镜', 2900, ['sunglasses'], '滤掉海面的反光，附硬壳眼镜盒。'],
]

/**
 * The first row gets the id 1, so new rows belong at the end: one in the middle would shift the
 * later ids, and the history's exchange(15) would book other goods. The default for received
 * varies by place from 40 to 229; the umbrella at place 4 gets 40 + 212 % 190 = 62. The others are
 * spread last so that a row's own values win, even a received of 0.
 */
export const seededGoods = (): Goods[] =>
  rows().map(([category, gift, points, pictures, about, others], place) => ({
    id: place + 1,
    category,
    gift: typeof gift === 'string' ? posted(gift) : gift,
    points,
    pictures,
    about,
    inventory: 300,
    received: 40 + ((place * 53) % 190),
    times: 2,
    ...others,
  }))
