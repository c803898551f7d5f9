import { WITH_TOKEN } from '../BaseService'
import type { ReportObject } from '../kinds'
import { main } from '../main'
import { BY_DATE, PAGE_SIZE, type ReviewContent, toReview } from './common'

/** `type`: 1 tour packages, 2 car transfers, 3 ferries, 4 hotels. */
export const myComment = (parameters: { type: 1 | 2 | 3 | 4; page: number }) =>
  main.get('/mine/comment', { ...parameters, page_size: PAGE_SIZE, ...BY_DATE }, WITH_TOKEN)

export type OrderReview = ReviewContent & { order_id: number }

const review = (path: string, product: Record<string, number>, { order_id, ...content }: OrderReview) =>
  main.post(path, { ...product, order_id, ...toReview(content) }, WITH_TOKEN)

export const packageComment = ({ id, ...order }: OrderReview & { id: number }) =>
  review('/mine/package/comment', { id }, order)

export const hotelComment = ({ id, ...order }: OrderReview & { id: number }) => review('/hotel/comment', { id }, order)

export const shipComment = ({ id, ...order }: OrderReview & { id: number }) => review('/boat/comment', { id }, order)

export const transferComment = ({ transfer_id, ...order }: OrderReview & { transfer_id: number }) =>
  review('/transfer/comment/evaluation', { transfer_id }, order)

export const goodsComment = ({ commodity_id, ...order }: OrderReview & { commodity_id: number }) =>
  review('/mall/comment/evaluation', { commodity_id }, order)

export const visaEvaluation = ({ visa_id, ...order }: OrderReview & { visa_id: number }) =>
  review('/visa/comment/evaluation', { visa_id }, order)

export type Report = {
  /** The author of what is reported. */
  cover_user_id: number
  object: ReportObject
  /** The id of what was commented on. */
  object_id: number
  /** The reported comment; none when the thing itself is reported. */
  commen_id?: number
  describe: string
}

export const report = (parameters: Report) => main.post('/report/report', parameters, WITH_TOKEN)
