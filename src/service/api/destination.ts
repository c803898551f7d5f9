import { WITH_TOKEN } from '../BaseService'
import { main } from '../main'
import { BY_DATE, PAGE_SIZE, type ReviewContent, toReview } from './common'

export interface HotDestination {
  id: number
  name?: string
  thumbnails?: { url?: string }[]
  covers?: string[]
  tag_name?: string
  /** How many have been there. */
  play_total?: number
}

export const getHotDest = () => main.get<HotDestination[]>('/area/list', { hot: 1 })

export const areaCountryChild = ({ hot = 1 }: { hot?: 0 | 1 } = {}) => main.get('/area/more_list', { hot })

export const getDestInfo = (parameters: { id: number }) => main.get('/area/info', parameters)

export interface Destination {
  id: number
  name: string
}

/** A destination can stand under several. */
export interface HotArea {
  name?: string
  children?: Destination[] | null
}

/** What a custom trip can lead to. */
export const getHotArea = () => main.get<HotArea[]>('/area/search', { type: 0 }, WITH_TOKEN)

export type DestinationReviewQuery = {
  id: number
  page: number
  pageSize?: number
  order_field?: 'created_at' | 'score'
}

export const destCommentList = ({
  id,
  page,
  pageSize = PAGE_SIZE,
  order_field = 'created_at',
}: DestinationReviewQuery) => main.get('/area/comments', { id, page, page_size: pageSize, order_field }, WITH_TOKEN)

/** `id` is that of the review. */
export const destReplyList = (parameters: { id: number; page: number }) =>
  main.get('/area/replys', { ...parameters, page_size: 100, ...BY_DATE }, WITH_TOKEN)

export const destComment = (review: ReviewContent & { area_id: number }) =>
  main.post('/area/comment', toReview(review), WITH_TOKEN)

export const destReply = (parameters: { comment_id: number; content: string; ref_comment_id?: number }) =>
  main.post('/area/comment/reply', parameters, WITH_TOKEN)

export const destCommentDel = (parameters: { id: number }) => main.post('/area/comment/delete', parameters, WITH_TOKEN)

export const destCommentStar = (parameters: { comment_id: number }) =>
  main.get('/area/comment/star', parameters, WITH_TOKEN)

export const rankTabList = () => main.get('/ranking/ranking_list', { limit: 10 })

export const rankList = (parameters: { ranking_id: number; page: number }) =>
  main.get('/ranking/ranking', { ...parameters, page_size: PAGE_SIZE })

export const homeRankList = () => main.get('/ranking/patch_ranking', { rank_num: 5, info_num: 3 })
