import { WITH_TOKEN, WRITES } from '../connection/BaseService'
import { main } from '../connection/main'
import type { Audience, MessageCategory, ProductType } from '../model/kinds'
import { PAGE_SIZE, type Paged, type ToggleParameters } from './common'

export interface NoticeInfo {
  /** The title of what was commented on, liked or added to the favourites; in a notice about a report, the penalty. */
  title?: string
  cover?: { url?: string }[]
  /** HTML: what was reported or penalised. */
  content?: string
  /** What the user wrote in their report. */
  describe?: string
}

/** One message of any category; each category fills its own keys. */
export interface Notice {
  id: number
  title?: string
  /** HTML; of a comment, plain text. */
  content?: string
  /** HTML: an activity in short. */
  desc?: string
  created_at?: string
  /** A `NoticeSubject`, or a `ReportNotice`. */
  type?: number
  /** The id of what the notice is about, such as a note or a product. */
  tid?: number
  /** The review that was answered, or a `ReportState`. */
  content_id?: number
  /** An empty list where the content is gone. */
  info?: NoticeInfo | never[] | null
  /** Who commented, liked it or added it to their favourites. */
  userInfo?: { id?: number; nickname?: string; avatar?: string } | null
  o_content?: string
  product_type?: ProductType
  order_sn?: string
  /** A custom trip's id. */
  product_id?: number
}

/** A category's unread notices, and its newest one. */
export interface LatestNotice {
  num?: number
  title?: string
  time?: string
}

export type MessageIndex = Partial<
  Record<'customer' | 'order_num' | 'activity_num' | 'system_num' | 'private', number> &
    Record<'star' | 'comment' | 'favorite' | 'report' | 'wallet' | 'article', LatestNotice | null>
>

export interface Reminder {
  title: string
  sub_type: MessageCategory
  is_remind: boolean
}

/** Makes the back end deliver what came in while the user was away. */
export const msgPull = () => main.get<{ num?: number }>('/msg/pull_msg', {}, WITH_TOKEN)

/** How many messages of each kind are unread, and the latest of them. */
export const msgIndex = () => main.get<MessageIndex>('/msg/index', {}, WITH_TOKEN)

/** When the first page is asked for, the back end marks the category as read. */
export const msgListV2 = (parameters: { sub_type: MessageCategory; page: number }) =>
  main.get<Paged<Notice>>('/msg/list_v2', { ...parameters, page_size: PAGE_SIZE }, WITH_TOKEN)

export const msgSetting = () => main.get<Reminder[]>('/msg/remind_list', {}, WITH_TOKEN)

/** Turns the reminders of a category on or off. */
export const msgSet = (parameters: ToggleParameters<{ sub_type: number }>) =>
  main.post('/msg/msg_remind', parameters, WRITES)

export const msgDel = (parameters: { msg_id: number }) => main.post('/msg/remove', parameters, WRITES)

/** Marks all notices as read. */
export const msgReadAll = () => main.post('/msg/all_read', {}, WRITES)

/** The other side of a conversation, and its last letter. */
export interface LetterUser {
  id: number
  nickname: string
  avatar: string
  time?: string
  /** The letter's text, or the address of its picture. */
  text?: string
  unread?: number
  /** 1 while it is pinned. */
  is_top?: number
  /** 0 strangers, 1 each follows the other, 2 the user follows them, 3 they follow the user. */
  is_follow?: number
  /** Who may write to them. */
  who_status?: Audience
}

/** The users with whom letters were exchanged. */
export const getLetterUsers = (parameters: { page: number }) =>
  main.get<{ total: number; list: LetterUser[] }>(
    '/strategy/message/users',
    { ...parameters, limit: PAGE_SIZE },
    WITH_TOKEN,
  )

export const deleteLetterUsers = (parameters: { uid: number }) =>
  main.post('/strategy/message/del-private', parameters, WRITES)

export const topLetterUsers = (parameters: { uid: number; top_type: 'top' | 'un-top' }) =>
  main.post('/strategy/message/top-private', parameters, WRITES)
