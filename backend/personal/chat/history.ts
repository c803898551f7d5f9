import { Party } from '../../../src/service/chat/chatMessage.ts'
import type * as api from '../../../src/service/MainService.ts'
import { readList } from '../../../src/util/json.ts'
import { type AnswerTo, type Endpoints, refuse } from '../../base/endpoint.ts'
import { accounts } from '../../base/people.ts'
import { isMember, letterGroup, serviceGroup } from './groups.ts'
import { newMark } from './post.ts'
import { deletedUntil, describeMessage, messagesOf, type StoredMessage } from './store.ts'

const MARKS_AT_ONCE = 20

/** Those of a user's messages that a list of `{ mark, time }` names. */
export function namedMessages(user_id: number, names: unknown): StoredMessage[] {
  if (!Array.isArray(names)) refuse('参数 marks 应为列表')
  const marks = new Set(names.map((name) => name?.mark))
  return messagesOf(user_id).filter(({ mark }) => marks.has(mark))
}

export const statusOf = ({ mark, status }: StoredMessage) => ({ mark, status })

const listedMessage = (message: StoredMessage) => ({
  ...describeMessage(message),
  from_nickname: message.from_nickname ?? null,
  ext: message.ext ?? {},
})

const counted = <Item>(list: Item[]) => ({ total: list.length, list })

export const endpoints: Endpoints = {
  'GET /consults/getGroupId': ({ account, number }): AnswerTo<typeof api.getGroupId> => {
    if (number('to_type') !== Party.user) return { group: serviceGroup(account.id), deleted_until: 0 }
    const other = accounts.find(number('to_id')) ?? refuse('用户不存在')
    const group = letterGroup(account.id, other.id)
    return { group, deleted_until: deletedUntil(account.id, group) }
  },

  'GET /consults/marks': ({ account: _ }): AnswerTo<typeof api.getMessageMarks> => ({
    marks: Array.from({ length: MARKS_AT_ONCE }, newMark),
  }),

  'GET /consults/groupMsg': ({ account, text, number }): AnswerTo<typeof api.getGroupMessageList> => {
    const group = text('group')
    if (!isMember(account.id, group)) refuse('无权查看该会话')
    const [start, end] = [number('start_time', 0), number('end_time', 0) || Infinity]
    const messages = messagesOf(account.id, { group }).filter(({ time }) => time >= start && time <= end)
    return { total: messages.length, list: messages.slice(-number('limit', 0)).map(listedMessage) }
  },

  'POST /consults/msgStatus': ({ account, text }): AnswerTo<typeof api.getBatchMessageStatus> =>
    counted(namedMessages(account.id, readList(text('marks', '', Infinity))).map(statusOf)),
}
