import type * as api from '../../src/service/MainService.ts'
import { type AnswerTo, type Endpoints, refuse } from '../base/endpoint.ts'
import { nuisances } from '../base/nuisances.ts'
import { accounts } from '../base/people.ts'
import { collection } from '../base/store.ts'

interface Block {
  readonly id: number
  readonly user_id: number
  readonly blocked_id: number
}

const blocks = collection<Block>('blocks', () =>
  nuisances.toReversed().map(({ id }, index) => ({ id: index + 1, user_id: 1, blocked_id: id })),
)

export const hasBlocked = (user_id: number, blocked_id: number) => blocks.first({ user_id, blocked_id }) !== undefined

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
