import { WITH_TOKEN, WRITES } from '../connection/BaseService'
import { main } from '../connection/main'
import { PAGE_SIZE, type Paged } from './common'
import type { Coupon } from './coupon'
import type { Recommendation } from './home'

/** A product on the page of a campaign, such as a holiday sale. */
export interface CampaignProduct {
  /** 1 a tour, 2 a car transfer, 3 a ferry. */
  ass_type?: number
  ass_id?: number | string
}

interface Colours {
  /** Hexadecimal, as `AppColor.hex` reads them. */
  background_colour?: string
  font_colour?: string
}

// Campaigns with a wheel of fortune.

export type LotteryPicture =
  | 'special_back'
  | 'title_back'
  | 'turntable_back'
  | 'turntable'
  | 'turntable_but'
  | 'award_list'
  | 'award_show'
  | 'package'
  | 'selected'
  | 'no_selected'
  | 'coupon_style'
  | 'click_claim'

export interface Prize {
  details_id?: number
  /** Its rank, such as "一等奖". */
  name?: string
  assets?: { name?: string; image?: string }
}

export interface LotteryCoupon extends Partial<Coupon> {
  details_id?: number
  /** The user has it. */
  receive?: boolean
}

export interface Lottery extends Colours {
  name?: string
  /** The draws that the user has left. */
  number?: number | string
  activity_start_time?: string
  activity_end_time?: string
  background?: Partial<Record<LotteryPicture, string>>
  /** The tabs of the products. */
  pagings?: { id?: number; name?: string; sales?: number }[]
  coupon?: LotteryCoupon[]
  /** In the order of the wheel's sectors. */
  prize?: Prize[]
  /** The latest winners, each with the `name` of the prize. */
  winning_list_d?: { user?: string; name?: string }[]
  activity_rules?: string
}

export interface LotteryProduct extends CampaignProduct {
  subject_name?: string
  thumbnails?: { w82_h82?: { url?: string } }
  /** Transfers have their picture here. */
  thumbnails_v2?: { w88_h75?: { url?: string } }
  min_price?: number
  markup?: number
}

export interface WonPrize {
  special_details_info?: Prize
  created_at?: string
}

/** One campaign, or an empty list for none; group buys and flash sales are in `groupOrTimeActivityDetail`. */
export const activityInfo = (parameters: { id: number }) =>
  main.get<Lottery | never[] | null>('/special/details', parameters, WITH_TOKEN)

/** `paging_id` is a tab of the campaign. */
export const activityPackageList = (parameters: { special_id: number; paging_id: number; page: number }) =>
  main.get<Paged<LotteryProduct>>('/special/activity/list', { ...parameters, page_size: PAGE_SIZE }, WITH_TOKEN)

/**
 * Spends one of the user's draws, so it must be done only once. `number` draws are left then; `lotteryResult` tells the
 * prize.
 */
export const lotteryProgram = (parameters: { special_id: number }) =>
  main.get<{ identification: number; number?: number }>('/special/lottery/program', parameters, WRITES)

/** Asked again until `info` names the prize by its `details_id`. */
export const lotteryResult = (parameters: { special_id: number; identification: number }) =>
  main.get<{ info?: { id?: number } | never[] }>('/special/lottery/result', parameters, WITH_TOKEN)

/** Tells the back end that the user has shared the campaign, which can bring a draw. `number` draws are left then. */
export const activityShare = (parameters: { special_id: number }) =>
  main.get<{ number?: number }>('/special/share', parameters, WRITES)

export const myGift = () => main.get<Paged<WonPrize>>('/special/prizes', { page: 1, page_size: 100 }, WITH_TOKEN)

// Campaigns of a holiday.

export interface HolidayProduct extends CampaignProduct {
  name?: string
  icon?: string
  object_info?: { hot?: number; low_price?: number; min_price?: number; markup?: number }
}

/** A carousel above groups of products. */
export interface HolidaySection {
  id?: number | string
  carousel?: { icon?: string; jump_type?: number; jump?: string }[]
  pagings?: { name?: string; packages?: HolidayProduct[] }[]
}

export interface HolidayCampaign extends Colours {
  name?: string
  start_time?: string
  end_time?: string
  /** The user has its coupons. */
  receive?: boolean
  coupons?: Partial<Coupon>[]
  rules?: string
  combo?: HolidaySection[]
  /** The pictures behind the header, the coupons and each section. */
  background?: { move_back?: string; coupon_back?: string; rule_back?: string }
  titles?: { couponTitle?: string; advertTitle?: string; waterFallsTitle?: string }
  tab_bg_color?: string
}

/** Empty, in any form, for a campaign that isn't published. */
export const getHolidayActivityDetail = (parameters: { id: number }) =>
  main.get<HolidayCampaign | never[] | null>('/special/correct/detail', parameters, WITH_TOKEN)

export const holidayActivityRecommend = (parameters: { id: number }) =>
  main.get<{ result?: Recommendation[] }>(
    '/special/correct/waterfalls',
    { ...parameters, page: 1, page_size: 100 },
    WITH_TOKEN,
  )

/** `id` is that of the campaign, not of a coupon. */
export const receiveHolidayActivityCoupon = (parameters: { id: number }) =>
  main.get('/special/correct/receive', parameters, WRITES)
