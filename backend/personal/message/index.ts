/*
 * Answers the requests of the message centre out of the stored notices and the unread counts of
 * the chat. Requests about a single category pass through `categoryOf`, which refuses unknown
 * ones, and stored notices become answers through `noticeRecord` at the time of reading. Reading
 * has an effect too: the first page of a list marks its category as read. The import of the seed
 * module is needed for what it does on loading, which is to register the first notices.
 */
import type { LatestNotice } from '../../../src/service/api/message.ts'
import type * as api from '../../../src/service/MainService.ts'
import { MessageCategory } from '../../../src/service/model/kinds.ts'
import { type AnswerTo, type Call, type Endpoints, refuse, type Whole } from '../../base/endpoint.ts'
import type { Account } from '../../base/people.ts'
import { inPassing } from '../../base/store.ts'
import { newestFirst } from '../../base/time.ts'
import { toggle } from '../../base/toggle.ts'
import { readAllFromService, unreadFromService, unreadLetters } from '../chat/unread.ts'
import { type Message, messages } from './notify.ts'
import { noticeRecord } from './record.ts'
import { staffTable } from './staffTable.ts'
import './seed/notices.ts'
import { countUnread, isReminded, muted, waitingFor } from './unread.ts'

/**
 * The reminder switches with their titles, in the order in which they are answered.
 */
const reminders = [
  ['私信', MessageCategory.letter],
  ['收到的赞', MessageCategory.like],
  ['评论/回复', MessageCategory.comment],
  ['收藏消息', MessageCategory.favourite],
  ['订单消息', MessageCategory.order],
  ['钱包消息', MessageCategory.wallet],
  ['活动通知', MessageCategory.activity],
  ['审核通知', MessageCategory.moderation],
  ['举报消息', MessageCategory.report],
  ['系统消息', MessageCategory.system],
] as const

/**
 * An enum of numbers also has its numbers as keys, so `in` tells whether the category exists.
 */
function categoryOf({ number }: Call): MessageCategory {
  return number('sub_type') in MessageCategory ? number('sub_type') : refuse('没有这种消息')
}

const noticesOf = ({ id: user_id }: Account, sub_type: MessageCategory) =>
  newestFirst(messages.list({ user_id, sub_type }))

/**
 * `match` narrows the choice but is spread first, so it can override neither the owner nor
 * `is_read`. Without it, notices of every category are marked.
 */
function markRead({ id: user_id }: Account, match: Partial<Message> = {}): void {
  for (const message of messages.list({ ...match, user_id, is_read: false }))
    messages.change(message, { is_read: true })
}

export const endpoints: Endpoints = {
  // Messages are here as soon as they are written: there is nothing to fetch from elsewhere.
  'GET /msg/pull_msg': ({ account }): AnswerTo<typeof api.msgPull> => ({ num: countUnread(account) }),

  'GET /msg/index': ({ account }): AnswerTo<typeof api.msgIndex> => {
    // Fetched once and then filtered for each category, so all counts come from the same list.
    const waiting = waitingFor(account)
    const count = (category: MessageCategory) => waiting.filter(({ sub_type }) => sub_type === category).length
    // The count covers waiting notices only, while title and time come from the newest one, read
    // or not. A category that has been read thus gives 0 and keeps its title; an empty one gives 0
    // and two empty texts.
    const latest = (category: MessageCategory): Whole<LatestNotice> => {
      const [newest] = noticesOf(account, category)
      const { title = '', created_at: time = '' } = newest ? noticeRecord(newest, account) : {}
      return { num: count(category), title, time }
    }
    return {
      customer: unreadFromService(account),
      private: unreadLetters(account),
      order_num: count(MessageCategory.order),
      activity_num: count(MessageCategory.activity),
      system_num: count(MessageCategory.system),
      star: latest(MessageCategory.like),
      comment: latest(MessageCategory.comment),
      favorite: latest(MessageCategory.favourite),
      report: latest(MessageCategory.report),
      wallet: latest(MessageCategory.wallet),
      article: latest(MessageCategory.moderation),
    }
  },

  'GET /msg/list_v2': (call): AnswerTo<typeof api.msgListV2> => {
    const [account, sub_type] = [call.account, categoryOf(call)]
    // A request without a page counts as page 1. Later pages leave the unread count alone.
    if (call.number('page', 1) === 1) inPassing(() => markRead(account, { sub_type }))
    return call.page(noticesOf(account, sub_type), (message) => noticeRecord(message, account))
  },

  'POST /msg/all_read': ({ account }) => {
    markRead(account)
    readAllFromService(account)
  },

  'POST /msg/remove': ({ account, number }) =>
    messages.remove(messages.first({ id: number('msg_id'), user_id: account.id }) ?? refuse('消息不存在')),

  'GET /msg/remind_list': ({ account }): AnswerTo<typeof api.msgSetting> =>
    reminders.map(([title, sub_type]) => ({ title, sub_type, is_remind: isReminded(account, sub_type) })),

  'POST /msg/msg_remind': (call) => {
    // The request doesn't say which state is wanted: it flips the present one, so sending it twice
    // restores the first.
    toggle(call, muted, { user_id: call.account.id, sub_type: categoryOf(call) }, false)
  },
}

export const staffTables = [staffTable]
