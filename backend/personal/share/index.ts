import type * as api from '../../../src/service/MainService.ts'
import { TaskKind } from '../../../src/service/model/kinds.ts'
import { outlivesAccount } from '../../base/belongings.ts'
import type { AnswerTo, Endpoints } from '../../base/endpoint.ts'
import type { StaffTable } from '../../base/operator.ts'
import { personOf } from '../../base/people.ts'
import { moment } from '../../base/time.ts'
import { countForTasks } from '../points/tasks.ts'

interface Share {
  readonly id: number
  readonly user_id: number
  readonly created_at: string
}

/** Every time that somebody handed a link to another app. */
const shares = outlivesAccount<Share>('shares')

export const endpoints: Endpoints = {
  // Visitors share too; their links name nobody to reward.
  'GET /v1/share': ({ viewer, origin }): AnswerTo<typeof api.shareInfo> => {
    const url = viewer ? `${origin}/?invite=${viewer.id}` : `${origin}/`
    return {
      url,
      // "复制" copies only this text.
      desc: `和我一起去看海，新人首单立减 50 元 ${url}`,
      product_url: `${url}${viewer ? '&' : '?'}share={p}`,
    }
  },

  'GET /v1/shareSuccess': ({ account }) => {
    shares.add({ user_id: account.id, created_at: moment() })
    countForTasks(account, TaskKind.share)
  },
}

export const staffTables: StaffTable[] = [
  {
    title: '分享记录',
    columns: ['用户', '时间'],
    rows: () =>
      shares
        .list()
        .toReversed()
        .map(({ id, user_id, created_at }) => ({ id, cells: [personOf(user_id).nickname, created_at] })),
  },
]
