import type { ProductType, PromotionType } from '../../../../src/service/model/kinds.ts'
import { parseTime } from '../../../../src/util/time.ts'
import type { Period } from '../../../base/period.ts'
import { dateIn, HOUR, MINUTE, momentAt } from '../../../base/time.ts'

/** A tour, a transfer or a ferry. */
export interface WareKey {
  readonly type: ProductType.tour | ProductType.transfer | ProductType.ferry
  readonly package_id: number
}

export interface Offer extends WareKey, Period {
  readonly id: number
  /** It stands in the stream of the home page. */
  readonly isFeatured?: true
  /** It has no pictures of its own. */
  readonly isBare?: true
}

export interface Deal extends Offer {
  readonly activity_type: PromotionType.groupBuy | PromotionType.flashSale
  readonly price: number
  /** How many orders it takes. */
  readonly stock: number
  /** Group buys: until when a full group can order, how many make one full, and how many groups stand ready. */
  readonly order_end_time?: string
  readonly join_num?: number
  readonly group_num?: number
}

export interface Combo extends Offer {
  /** Every `index`th traveller pays `discount` percent. */
  readonly index: number
  readonly discount: number
  readonly gifts: readonly WareKey[]
}

const LAUNCH = Date.now()

/** An hour of a day, counted from today. */
export const at = (days: number, hour: number) => momentAt(dateIn(days).getTime() + hour * HOUR)

export const hoursAfter = (time: string, hours: number) => momentAt(Number(parseTime(time)) + hours * HOUR)

export const minutesAfterLaunch = (minutes: number) => momentAt(LAUNCH + minutes * MINUTE)

/** From the morning of one day to the evening of another, both counted from today. */
export const days = (first: number, last: number): Period => ({ start_time: at(first, 10), end_time: at(last, 22) })
