import { WITH_TOKEN } from '../BaseService'
import { main } from '../main'
import { BY_DATE, type Paged } from './common'

/** A travel note, or one that is a video. */
export interface StrategyPost {
  id: number
  /** 2 is a video. */
  type?: number
  title: string
  thumbnails?: { url?: string }[]
  cover?: string
  area_name?: string
  user_info?: { avatar?: string; nickname?: string }
  star_num?: number
  is_star?: boolean
}

export type NoteQuery = {
  page: number
  page_size: number
  search?: string
  /** 0 all, 1 with pictures, 2 videos. */
  type?: 0 | 1 | 2
  /** 1: those of the operator. */
  isOfficial?: 0 | 1
  /** The author. */
  uid?: number
  /** A note; page 0 is then the page on which it stands. */
  iid?: number
}

export const strategyList = ({ search = '', type = 0, isOfficial = 0, ...parameters }: NoteQuery) =>
  main.get<Paged<StrategyPost> & { page?: number }>(
    '/strategy/list',
    { ...parameters, search, type, is_official: isOfficial },
    WITH_TOKEN,
  )

export const strategyInfo = (parameters: { id: number }) => main.get('/strategy/info', parameters, WITH_TOKEN)

export const strategyStar = (parameters: { id: number }) => main.get('/strategy/star', parameters, WITH_TOKEN)

/** Adds the note to the favourites or takes it out. */
export const strategyFavorite = (parameters: { id: number }) => main.get('/strategy/favorite', parameters, WITH_TOKEN)

export const strategyComments = (parameters: { id: number; page: number; page_size: number }) =>
  main.get('/strategy/comments', { ...parameters, ...BY_DATE }, WITH_TOKEN)

/** `id` is that of the comment. */
export const strategyReplyList = (parameters: { id: number; page: number }) =>
  main.get('/strategy/comment/replys', { ...parameters, page_size: 5, ...BY_DATE }, WITH_TOKEN)

export const strategyComment = (parameters: { id: number; content: string }) =>
  main.post('/strategy/comment', parameters, WITH_TOKEN)

/** `id` is that of the comment, `ref_comment_id` that of the reply answered, if any. */
export const strategyCommentReply = (parameters: { id: number; content: string; ref_comment_id?: number }) =>
  main.post('/strategy/comment/reply', parameters, WITH_TOKEN)

export const strategyCommentDel = (parameters: { id: number }) =>
  main.post('/strategy/comment/delete', parameters, WITH_TOKEN)

// Guides: the operator's own articles and videos.

/** `diamond_id` is the group; `type`: 1 guides with pictures, 2 videos. */
export const jgGuideList = (parameters: { diamond_id: number; type: 1 | 2 }) =>
  main.get('/diamond/guide_list', parameters)

export const guideInfo = (parameters: { id: number }) => main.get('/diamond/guide_info', parameters, WITH_TOKEN)

export const guideStar = (parameters: { id: number }) => main.get('/diamond/star', parameters, WITH_TOKEN)

/** Adds the guide to the favourites or takes it out. */
export const guideFavorite = (parameters: { id: number }) => main.get('/diamond/favorite', parameters, WITH_TOKEN)

export const guidComments = (parameters: { id: number; page: number }) =>
  main.get('/guide/comments', { ...parameters, page_size: 100, ...BY_DATE }, WITH_TOKEN)

/** `id` is that of the comment. */
export const guideReplyList = (parameters: { id: number; page: number }) =>
  main.get('/guide/comment/replys', { ...parameters, page_size: 5, ...BY_DATE }, WITH_TOKEN)

export const guideComment = (parameters: { id: number; content: string }) =>
  main.post('/guide/comment', parameters, WITH_TOKEN)

/** `id` is that of the comment, `ref_comment_id` that of the reply answered, if any. */
export const guideCommentReply = (parameters: { id: number; content: string; ref_comment_id?: number }) =>
  main.post('/guide/comment/reply', parameters, WITH_TOKEN)

export const guideCommentDel = (parameters: { id: number }) =>
  main.post('/guide/comment/delete', parameters, WITH_TOKEN)
