import { WITH_TOKEN } from '../BaseService'
import { main } from '../main'
import { BY_DATE, type DatePrice, PAGE_SIZE, type PickUp, PRICE_DAYS, startPayment } from './common'

// Ferries and car transfers do the same things, but hardly any of their keys agree.

export interface TransportTab {
  pagingId: number
  name: string
}

/** `type`: 1 the tabs of the transfers, 2 those of the ferries. */
export const transferTabs = (parameters: { type: 1 | 2 }) => main.get<TransportTab[]>('/transfer/pagings', parameters)

type RideOrder = {
  line_id: number
  /** The ids of the travellers. */
  members: number[]
  number: number
  pay_config_id: number
  user_coupon_id?: number
  remark: string
  username: string
  phone: string
}

export const shipPackage = (parameters: { paging_id: number; page: number; name: string }) =>
  main.get('/boat/list', { ...parameters, page_size: PAGE_SIZE }, WITH_TOKEN)

export const shipInfo = (parameters: { pid: number }) => main.get('/boat/info', parameters, WITH_TOKEN)

export const shipDatePrice = (parameters: { pid: number; line_id: number }) =>
  main.get<DatePrice[]>('/boat/date_price', { ...parameters, page_size: PRICE_DAYS }, WITH_TOKEN)

export const shipOrderPay = (order: RideOrder & { date: string }) => startPayment('/boat/pay', order)

/** Adds the ferry to the favourites or takes it out. */
export const shipFavorite = (parameters: { id: number }) => main.get('/boat/favorite', parameters, WITH_TOKEN)

export const shipCommentList = (parameters: { id: number; page: number }) =>
  main.get('/boat/comments', { ...parameters, page_size: PAGE_SIZE }, WITH_TOKEN)

/** `id` is that of the review. */
export const shipReplyList = (parameters: { id: number; page: number }) =>
  main.get('/boat/comment/replys', { ...parameters, page_size: 100, ...BY_DATE }, WITH_TOKEN)

/** `id` is that of the review. */
export const shipReply = (parameters: { id: number; content: string; ref_comment_id?: number }) =>
  main.post('/boat/comment/reply', parameters, WITH_TOKEN)

export const shipCommentStar = (parameters: { id: number }) => main.get('/boat/comment/star', parameters, WITH_TOKEN)

export const shipCommentDel = (parameters: { id: number }) => main.post('/boat/comment/delete', parameters, WITH_TOKEN)

export const transferPackage = (parameters: { pagingId: number; page: number; search: string }) =>
  main.get('/transfer/packages', { ...parameters, page_size: PAGE_SIZE }, WITH_TOKEN)

export const transferInfo = (parameters: { packageId: number }) =>
  main.get('/transfer/package/details', parameters, WITH_TOKEN)

export const transferOrderInfo = (parameters: { package_id: number; line_id: number }) =>
  main.get('/transfer/package/info', parameters, WITH_TOKEN)

export const transferDatePrice = (parameters: { package_id: number; line_id: number }) =>
  main.get<DatePrice[]>('/transfer/prices', { ...parameters, page_size: PRICE_DAYS }, WITH_TOKEN)

export type TransferOrder = RideOrder & {
  package_id: number
  price_id: number
  start_address: PickUp
  end_address: PickUp
}

export const transferOrderPay = (order: TransferOrder) => startPayment('/transfer/package/pay_start', order)

/** Adds the transfer to the favourites or takes it out. */
export const transferFavorite = (parameters: { transfer_id: number }) =>
  main.get('/transfer/favorite/change', parameters, WITH_TOKEN)

export const transferCommentList = (parameters: { transfer_id: number; page: number }) =>
  main.get('/transfer/comment/evaluation_list', { ...parameters, page_size: PAGE_SIZE }, WITH_TOKEN)

export const transferReplyList = (parameters: { transfer_id: number; comment_id: number; page: number }) =>
  main.get('/transfer/comment/list', { ...parameters, page_size: 100, ...BY_DATE }, WITH_TOKEN)

export type TransferReply = { transfer_id: number; comment_id: number; content: string; ref_comment_id?: number }

export const transferReply = (parameters: TransferReply) => main.post('/transfer/comment/save', parameters, WITH_TOKEN)

export const transferCommentStar = (parameters: { comment_id: number }) =>
  main.get('/transfer/start/change', parameters, WITH_TOKEN)

export const transferCommentDel = (parameters: { id: number }) =>
  main.get('/transfer/comment/delete', parameters, WITH_TOKEN)
