import type * as api from '../../src/service/MainService.ts'
import { TaskKind } from '../../src/service/model/kinds.ts'
import { stageOf, wasPaid } from '../../src/service/model/orderStage.ts'
import { addAmounts, formatFixed, multiplyAmount } from '../../src/util/money.ts'
import type { AnswerTo, Endpoints } from '../base/endpoint.ts'
import type { Desk } from '../base/operator.ts'
import { type Account, accounts } from '../base/people.ts'
import { collection } from '../base/store.ts'
import { DAY, moment } from '../base/time.ts'
import { orders } from '../order/store.ts'
import { countForTasks } from '../points/tasks.ts'

/** The inviter's part of what a friend pays, in percent. */
const REWARD_PERCENT = 3

interface Share {
  readonly id: number
  readonly user_id: number
  readonly created_at: string
}

/** Every time that somebody handed a link to another app. */
const shares = collection<Share>('shares')

interface Invitation {
  readonly id: number
  /** Who invited. */
  readonly user_id: number
  /** The seeded friends have no account, and no orders but the one that they paid when they came. */
  readonly friend: { readonly id: number } | { readonly spent: number }
  readonly created_at: string
}

/** How many days ago the first account's friends came, and the yuan that they spent. */
const seededFriends = [
  [0, 0],
  [0, 418],
  [0, 0],
  [1, 668],
  [1, 0],
  [2, 0],
  [3, 298],
  [3, 0],
  [4, 0],
  [5, 1099],
  [5, 0],
  [6, 397],
  [9, 0],
  [12, 2680],
  [17, 0],
  [21, 0],
  [26, 528],
  [44, 1380],
] as const

export const invitations = collection<Invitation>('invitations', () =>
  seededFriends.map(([daysAgo, spent], place) => ({
    id: place + 1,
    user_id: 1,
    friend: { spent },
    created_at: moment(-daysAgo * DAY),
  })),
)

/** A new account counts for its inviter; an unknown code or the own one is ignored. */
export function countInvited(newcomer: Account, inviteCode: number): void {
  if (inviteCode === newcomer.id || !accounts.find(inviteCode)) return
  invitations.add({ user_id: inviteCode, friend: { id: newcomer.id }, created_at: moment() })
}

const rewardFor = (amount: number) => multiplyAmount(amount, REWARD_PERCENT / 100)

/** Gifts are part of the order that they came with. */
const paidOrdersOf = (user_id: number) => orders.list({ user_id, pid: 0 }).filter(wasPaid)

/** The orders that invited friends have paid, each with who invited them and what it earns. */
export function rewardedOrders() {
  return invitations.list().flatMap(({ user_id, friend }) =>
    ('id' in friend ? paidOrdersOf(friend.id) : []).map((order) => ({
      user_id,
      order,
      amount: rewardFor(order.amount),
    })),
  )
}

/** Money that was refunded earns nothing. */
function paymentsOf({ friend, created_at }: Invitation): { amount: number; time: string | null }[] {
  if ('spent' in friend) return friend.spent > 0 ? [{ amount: friend.spent, time: created_at }] : []
  return paidOrdersOf(friend.id)
    .filter((order) => stageOf(order) !== 'refunded')
    .map(({ amount, success_time }) => ({ amount, time: success_time }))
}

export const endpoints: Endpoints = {
  // Visitors share too; their links name nobody to reward.
  'GET /v1/share': ({ visitor, origin }): AnswerTo<typeof api.shareInfo> => {
    const url = visitor ? `${origin}/?invite=${visitor.id}` : `${origin}/`
    return {
      url,
      // "复制" copies only this text.
      desc: `和我一起去看海，新人首单立减 50 元 ${url}`,
      product_url: `${url}${visitor ? '&' : '?'}share={p}`,
    }
  },

  'GET /v1/shareSuccess': ({ account }) => {
    shares.add({ user_id: account.id, created_at: moment() })
    countForTasks(account, TaskKind.share)
  },

  'GET /v1/shareDividend': (): AnswerTo<typeof api.getSharingPercentage> => ({ dividend: REWARD_PERCENT }),

  'GET /v1/shareStatistics': ({ account, text }): AnswerTo<typeof api.getShareStatistic> => {
    const today = moment().slice(0, 10)
    const [start, end] = [text('start_time', `${today} 00:00:00`), text('end_time', `${today} 23:59:59`)]
    const isInPeriod = (time: string | null) => time !== null && start <= time && time <= end
    const invited = invitations.list({ user_id: account.id })
    const paid = invited.flatMap(paymentsOf).filter(({ time }) => isInPeriod(time))
    return {
      reg: invited.filter(({ created_at }) => isInPeriod(created_at)).length,
      payed: paid.length,
      income: formatFixed(addAmounts(...paid.map(({ amount }) => rewardFor(amount)))),
    }
  },
}

export const desks: Desk[] = [
  {
    title: '分享记录',
    columns: ['用户', '时间'],
    rows: () =>
      shares
        .list()
        .toReversed()
        .map(({ id, user_id, created_at }) => ({ id, cells: [accounts.find(user_id)?.nickname ?? '', created_at] })),
  },
]
