import type * as api from '../src/service/MainService.ts'
import { DateUtl } from '../src/util/time.ts'
import type { AnswerTo, Endpoints } from './base/endpoint.ts'
import { collection } from './base/store.ts'

/** The lists of the message centre. */
export const MessageType = {
  system: 1,
  comment: 3,
  like: 4,
  favourite: 5,
  order: 6,
  report: 7,
  activity: 8,
  wallet: 9,
  review: 12,
} as const

export interface Message {
  readonly id: number
  readonly user_id: number
  readonly sub_type: number
  readonly title: string
  /** HTML. */
  readonly content: string
  readonly is_read: boolean
  readonly created_at: string
}

const hoursAgo = (hours: number) => DateUtl.format(new Date(Date.now() - hours * 3_600_000), 'yyyy-MM-dd HH:mm:ss')

export const messages = collection<Message>('messages', () => [
  {
    id: 1,
    user_id: 1,
    sub_type: MessageType.order,
    title: '行程快到啦',
    content: '<p>你预订的跳岛一日游就要出发了，集合时间和车牌号会在前一晚 20:00 前发给你。</p>',
    is_read: false,
    created_at: hoursAgo(3),
  },
  {
    id: 2,
    user_id: 1,
    sub_type: MessageType.activity,
    title: '水灯节早鸟开抢',
    content: '<p>清迈水灯节夜游开放预订，前 100 位送天灯一盏。</p>',
    is_read: false,
    created_at: hoursAgo(26),
  },
  {
    id: 3,
    user_id: 1,
    sub_type: MessageType.system,
    title: '欢迎来到沐程',
    content: '<p>完善出行人信息，下单时就不用再填一遍。</p>',
    is_read: true,
    created_at: hoursAgo(24 * 30),
  },
])

export const endpoints: Endpoints = {
  // Messages are here as soon as they are written: there is nothing to fetch from elsewhere.
  'GET /msg/pull_msg': ({ account }): AnswerTo<typeof api.msgPull> => ({
    num: messages.list({ user_id: account.id, is_read: false }).length,
  }),
}
