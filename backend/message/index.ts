import { MessageCategory } from '../../src/service/kinds.ts'
import type * as api from '../../src/service/MainService.ts'
import type { AnswerTo, Endpoints } from '../base/endpoint.ts'
import { HOUR, moment } from '../base/time.ts'
import { addMessageSeed, messages, paragraphs } from './notify.ts'

addMessageSeed(() =>
  (
    [
      [
        MessageCategory.order,
        3,
        '行程快到啦',
        '你预订的跳岛一日游就要出发了，集合时间和车牌号会在前一晚 20:00 前发给你。',
      ],
      [MessageCategory.activity, 26, '水灯节早鸟开抢', '清迈水灯节夜游开放预订，前 100 位送天灯一盏。'],
      [MessageCategory.system, 720, '欢迎来到沐程', '完善出行人信息，下单时就不用再填一遍。'],
    ] as const
  ).map(([sub_type, hours, title, text], place) => ({
    id: place + 1,
    user_id: 1,
    sub_type,
    title,
    content: paragraphs(text),
    is_read: place === 2,
    created_at: moment(-hours * HOUR),
  })),
)

export const endpoints: Endpoints = {
  // Messages are here as soon as they are written: there is nothing to fetch from elsewhere.
  'GET /msg/pull_msg': ({ account }): AnswerTo<typeof api.msgPull> => ({
    num: messages.list({ user_id: account.id, is_read: false }).length,
  }),
}
