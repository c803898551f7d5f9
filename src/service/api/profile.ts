import { WITH_TOKEN } from '../BaseService'
import { main } from '../main'
import { PAGE_SIZE } from './common'

/** A note with pictures, or a video. */
export type PostKind = 'image-txt' | 'video'

/** The owner of a home page. */
export interface MainUserInfo {
  id: number
  nickname: string
  avatar: string
}

export const getMainUserInfo = (parameters: { id: number }) =>
  main.get<MainUserInfo>('/strategy/user/info', parameters, WITH_TOKEN)

/** What a user has published. */
export const getMainStrategyData = (parameters: { uid: number; page: number; type: PostKind }) =>
  main.get('/strategy/user/list', { ...parameters, limit: PAGE_SIZE }, WITH_TOKEN)

export type FollowList = 'fans' | 'follow'

export const getMainFocusFans = (parameters: { id: number; page: number; cate: FollowList }) =>
  main.get('/strategy/user/follow-fans', { ...parameters, limit: PAGE_SIZE }, WITH_TOKEN)

export const searchFocusAndFans = (parameters: { id: number; keyword: string; cate: FollowList }) =>
  main.get('/strategy/user/search', { ...parameters, page: 1, limit: PAGE_SIZE }, WITH_TOKEN)

/** Follows the user, or no longer. */
export const userMainFocus = (parameters: { id: number }) => main.post('/strategy/user/follow', parameters, WITH_TOKEN)

/** 1 everyone, 2 nobody, 3 fans and followed users. */
export type Audience = 1 | 2 | 3

export type HomePageChanges = {
  background?: string
  summary?: string
  /** Who sees the lists of fans and follows. */
  status1?: Audience
  /** Who may write letters. */
  status2?: Audience
  /** Who sees the favourites. */
  status3?: Audience
  /** Who sees the videos, the notes and the news. */
  status4?: Audience
  status5?: Audience
  status6?: Audience
}

/** Changes the user's home page; name and avatar are changed by `saveProfile`. */
export const updateUserInfo = ({ background, summary, ...status }: HomePageChanges) =>
  main.post(
    '/strategy/update-user-info',
    {
      background_img: background,
      summary,
      is_open_fans: status.status1,
      who_status: status.status2,
      coll_status: status.status3,
      work_status: { video: status.status4, 'image-txt': status.status5, trends: status.status6 },
    },
    WITH_TOKEN,
  )

/** What a post can be filed under. */
export const getMainStrategyOptions = () =>
  main.get<{ tags: unknown[]; areas: unknown[] }>('/strategy/options', {}, WITH_TOKEN)

/** A post as its author edits it. */
export const getMainStrategyInfo = (parameters: { id: number }) => main.get('/strategy/detail', parameters, WITH_TOKEN)

export type Post = {
  /** The post that is replaced. */
  id?: number
  title: string
  content: string
  type: PostKind
  /** The cover. */
  thumbnails: { url: string }[]
  /** The addresses of the pictures, or of the video. */
  media: string[]
  tag_ids: number[]
  /** The two levels of the region, 0 for none. */
  country_id: number
  area_id: number
}

export const strategyPublish = ({ id = 0, ...post }: Post) =>
  main.post('/strategy/user/publish', { ...post, id }, WITH_TOKEN)

/** Takes a post back before it is reviewed. */
export const cancelStrategyCheck = (parameters: { id: number }) =>
  main.post('/strategy/cancel-apply', parameters, WITH_TOKEN)

export const deleteMainStrategy = (parameters: { id: number }) => main.post('/strategy/del', parameters, WITH_TOKEN)
