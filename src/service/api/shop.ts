import { WITH_TOKEN } from '../BaseService'
import { main } from '../main'
import { toggleFavourite } from '../toggleFavourite'
import { BY_DATE, PAGE_SIZE, type Paged, startPayment } from './common'
import type { ProductReview, ReviewReply } from './review'

export const goodsList = ({ page, search = '' }: { page: number; search?: string }) =>
  main.get('/mall/commodity/list', { page, page_size: PAGE_SIZE, search }, WITH_TOKEN)

/** `id` is that of the category. */
export const goodsOtherList = (parameters: { id: number; page: number }) =>
  main.get('/mall/index/list', { ...parameters, page_size: PAGE_SIZE }, WITH_TOKEN)

export const goodsInfo = (parameters: { id: number }) => main.get('/mall/commodity/details', parameters, WITH_TOKEN)

/** Adds the goods to the favourites or takes them out. */
export const goodsFavorite = (parameters: { commodity_id: number }) =>
  toggleFavourite('/mall/favorite/change', parameters)

export type GoodsOrder = {
  /** The chosen variant. */
  format_info_id: number
  number: number
  address_id: number
  pay_config_id: number
  user_coupon_id?: number
  remark: string
}

export const goodsPay = ({ user_coupon_id = 0, ...order }: GoodsOrder) =>
  startPayment('/mall/commodity/pay', { ...order, user_coupon_id })

/** The goods have arrived. */
export const goodsOrderConfirm = (parameters: { id: number }) => main.get('/mall/order/receive', parameters, WITH_TOKEN)

export const goodsCommentList = (parameters: { commodity_id: number; page: number }) =>
  main.get<Paged<ProductReview>>('/mall/comment/evaluation_list', { ...parameters, page_size: PAGE_SIZE }, WITH_TOKEN)

export const goodsReplyList = (parameters: { commodity_id: number; comment_id: number; page: number }) =>
  main.get<Paged<ReviewReply>>('/mall/comment/list', { ...parameters, page_size: 100, ...BY_DATE }, WITH_TOKEN)

export type GoodsReply = { commodity_id: number; comment_id: number; content: string; ref_comment_id?: number }

/** Without a reply to answer, it answers the review itself. */
export const goodsReply = ({ comment_id, ref_comment_id = comment_id, ...parameters }: GoodsReply) =>
  main.post('/mall/comment/save', { ...parameters, comment_id, ref_comment_id }, WITH_TOKEN)

export const goodsCommentStar = (parameters: { comment_id: number }) =>
  main.get('/mall/start/change', parameters, WITH_TOKEN)

export const goodsCommentDel = (parameters: { id: number }) => main.get('/mall/comment/delete', parameters, WITH_TOKEN)
