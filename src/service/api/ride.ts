import { FOLLOWS_UP, WITH_TOKEN, WRITES } from '../connection/BaseService'
import { main } from '../connection/main'
import type { TransferWay } from '../model/kinds'
import { PRICE_DAYS } from '../model/shared'
import {
  BY_DATE,
  type DatePrice,
  PAGE_SIZE,
  type Paged,
  type PayStart,
  type RideEnd,
  startPayment,
  type ToggleParameters,
} from './common'
import type { ProductReview, ReviewReply } from './review'
import type { RankingPlace } from './tour'

// Ferries and car transfers do the same things, but hardly any of their keys agree.

export interface RideTab {
  pagingId?: number
  name: string
}

/** Something that comes with a ride, such as a driver who speaks Chinese. */
export interface RideService {
  name?: string
  detail?: string
}

/** A ferry or transfer as the lists show it. */
export interface RideCard {
  id: number
  name?: string
  thumbnails?: { w82_h82?: { url?: string } }
  score?: number
  /** How many reviews it has. */
  comments?: number
  tran_tags?: RideService[]
  month_sales?: number
  /** -1: it has no price. */
  min_price?: number
  markup?: number
}

export interface RideOption {
  id: number
  name?: string
}

/** Where a transfer begins or ends, if its line fixes that: usually at the airport. */
export interface FixedEnd {
  /** If it is missing, this is where the ride ends: a drop-off. */
  type?: TransferWay | null
  address?: string | null
}

/** One combination of options, with days and prices of its own. */
export interface RideLine extends FixedEnd {
  id: number
}

/** A ferry or transfer as its own page and its order form show it. */
export interface RideInfo extends RideCard {
  covers?: string[]
  video?: string | null
  /** The price after a discount; 0 without one. */
  dis_min_price?: number
  /** Ferries only. */
  area_name?: string
  rankings?: RankingPlace[]
  /** The options to choose from, in groups. Only the first three groups are used. */
  type?: (RideOption[] | null)[]
  /** The lines by the ids of their options, such as "12_7_0": 0 stands for a group without a choice. */
  lines?: Record<string, RideLine>
  /** The prices of the next days. */
  prices?: DatePrice[]
  /** HTML: its features, what to know before buying, and what the price covers. */
  feature?: string
  tip?: string
  b_cost?: string
  comments_list?: ProductReview[]
  /** Ferries use the first key, transfers the second. */
  is_favorite?: boolean
  favorite?: boolean
}

/** A product that is no longer sold is answered with nothing, or with an empty list. */
export type RideAnswer = RideInfo | never[] | null

/** A transfer as the order form shows it, with the chosen line's fixed end. */
export interface TransferLineInfo extends RideCard, FixedEnd {}

/** `type`: 1 the tabs of the transfers, 2 those of the ferries. */
export const transferTabs = (parameters: { type: 1 | 2 }) => main.get<RideTab[]>('/transfer/pagings', parameters)

export type RideOrder = PayStart & {
  line_id: number
  /** The ids of the travellers. */
  members: number[]
  number: number
  user_coupon_id?: number
  remark: string
  username: string
  phone: string
}

export const shipPackage = (parameters: { paging_id: number; page: number; name: string }) =>
  main.get<Paged<RideCard>>('/boat/list', { ...parameters, page_size: PAGE_SIZE }, WITH_TOKEN)

export const shipInfo = (parameters: { pid: number }) => main.get<RideAnswer>('/boat/info', parameters, WITH_TOKEN)

export const shipDatePrice = (parameters: { pid: number; line_id: number }) =>
  main.get<DatePrice[]>('/boat/date_price', { ...parameters, page_size: PRICE_DAYS }, WITH_TOKEN)

export const shipOrderPay = (order: RideOrder & { date: string }) => startPayment('/boat/pay', order)

/** Adds the ferry to the favourites or takes it out. */
export const shipFavorite = (parameters: ToggleParameters<{ id: number }>) =>
  main.get('/boat/favorite', parameters, WRITES)

export const shipCommentList = (parameters: { id: number; page: number }) =>
  main.get<Paged<ProductReview>>('/boat/comments', { ...parameters, page_size: PAGE_SIZE }, WITH_TOKEN)

/** `id` is that of the review. */
export const shipReplyList = (parameters: { id: number; page: number }) =>
  main.get<Paged<ReviewReply>>('/boat/comment/replys', { ...parameters, page_size: 100, ...BY_DATE }, WITH_TOKEN)

/** `id` is that of the review. */
export const shipReply = (parameters: { id: number; content: string; ref_comment_id?: number }) =>
  main.post('/boat/comment/reply', parameters, WRITES)

export const shipCommentStar = (parameters: ToggleParameters<{ id: number }>) =>
  main.get('/boat/comment/star', parameters, WRITES)

export const shipCommentDel = (parameters: { id: number }) => main.post('/boat/comment/delete', parameters, FOLLOWS_UP)

export const transferPackage = (parameters: { pagingId: number; page: number; search: string }) =>
  main.get<Paged<RideCard>>('/transfer/packages', { ...parameters, page_size: PAGE_SIZE }, WITH_TOKEN)

export const transferInfo = (parameters: { packageId: number }) =>
  main.get<RideAnswer>('/transfer/package/details', parameters, WITH_TOKEN)

export const transferOrderInfo = (parameters: { package_id: number; line_id: number }) =>
  main.get<TransferLineInfo>('/transfer/package/info', parameters, WITH_TOKEN)

export const transferDatePrice = (parameters: { package_id: number; line_id: number }) =>
  main.get<DatePrice[]>('/transfer/prices', { ...parameters, page_size: PRICE_DAYS }, WITH_TOKEN)

export type TransferOrder = RideOrder & {
  package_id: number
  price_id: number
  start_address: RideEnd
  end_address: RideEnd
}

export const transferOrderPay = (order: TransferOrder) => startPayment('/transfer/package/pay_start', order)

/** Adds the transfer to the favourites or takes it out. */
export const transferFavorite = (parameters: ToggleParameters<{ transfer_id: number }>) =>
  main.get('/transfer/favorite/change', parameters, WRITES)

export const transferCommentList = (parameters: { transfer_id: number; page: number }) =>
  main.get<Paged<ProductReview>>(
    '/transfer/comment/evaluation_list',
    { ...parameters, page_size: PAGE_SIZE },
    WITH_TOKEN,
  )

export const transferReplyList = (parameters: { transfer_id: number; comment_id: number; page: number }) =>
  main.get<Paged<ReviewReply>>('/transfer/comment/list', { ...parameters, page_size: 100, ...BY_DATE }, WITH_TOKEN)

export type TransferReply = { transfer_id: number; comment_id: number; content: string; ref_comment_id?: number }

export const transferReply = (parameters: TransferReply) => main.post('/transfer/comment/save', parameters, WRITES)

export const transferCommentStar = (parameters: ToggleParameters<{ comment_id: number }>) =>
  main.get('/transfer/start/change', parameters, WRITES)

export const transferCommentDel = (parameters: { id: number }) =>
  main.get('/transfer/comment/delete', parameters, FOLLOWS_UP)
