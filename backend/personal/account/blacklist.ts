import type * as api from '../../../src/service/MainService.ts'
import { blocks, hasBlocked } from '../../base/blocks.ts'
import { type AnswerTo, type Endpoints, refuse } from '../../base/endpoint.ts'
import { accounts } from '../../base/people.ts'

export const endpoints: Endpoints = {
  'GET /blacklist/list': ({ account, page }): AnswerTo<typeof api.blackList> =>
    page(
      blocks
        .list({ user_id: account.id })
        .reverse()
        .flatMap(({ blocked_id }) => accounts.find(blocked_id) ?? [])
        .map(({ id, avatar, nickname }) => ({ id, avatar, nickname })),
    ),

  'POST /blacklist/add': ({ account, number }) => {
    const other = accounts.find(number('user_id')) ?? refuse('用户不存在')
    if (other.id === account.id) refuse('不能把自己加入黑名单')
    if (!hasBlocked(account.id, other.id)) blocks.add({ user_id: account.id, blocked_id: other.id })
  },

  'POST /blacklist/remove': ({ account, number }) => {
    blocks.remove(blocks.first({ user_id: account.id, blocked_id: number('user_id') }) ?? refuse('该用户不在黑名单中'))
  },
}
