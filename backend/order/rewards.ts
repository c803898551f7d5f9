import type * as api from '../../src/service/MainService.ts'
import { Settling } from '../../src/service/model/kinds.ts'
import { type OrderStage, stageOf, wasPaid } from '../../src/service/model/orderStage.ts'
import { addAmounts, formatFixed, multiplyAmount } from '../../src/util/money.ts'
import type { AnswerTo, Endpoints } from '../base/endpoint.ts'
import { transaction } from '../base/store.ts'
import { dayIn, moment } from '../base/time.ts'
import { type Invitation, invitations } from '../personal/account/invitations.ts'
import { bookReward } from '../personal/wallet/index.ts'
import { orders } from './store.ts'

/** The inviter's part of what a friend pays, in percent. */
const REWARD_PERCENT = 3

const rewardFor = (amount: number) => multiplyAmount(amount, REWARD_PERCENT / 100)

/** Without gifts, for which nothing was paid. */
const paidOrdersOf = (user_id: number) => orders.list({ user_id, pid: 0 }).filter(wasPaid)

/** The orders that invited friends have paid, each with who invited them and what it earns. */
function rewardedOrders() {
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

const SETTLING_BY_STAGE: Partial<Record<OrderStage, Settling>> = {
  toReview: Settling.settled,
  completed: Settling.settled,
  refunded: Settling.cancelled,
}

/** A friend's order earns its reward when it is paid; that can be withdrawn once the trip is over. */
export function settleRewards(): void {
  transaction(() => {
    for (const { user_id, order, amount } of rewardedOrders()) {
      const { order_id, success_time } = order
      const status = SETTLING_BY_STAGE[stageOf(order)] ?? Settling.pending
      bookReward({ user_id, order_id, amount, status, created_at: success_time ?? moment() })
    }
  })
}

export const endpoints: Endpoints = {
  'GET /v1/shareDividend': (): AnswerTo<typeof api.getSharingPercentage> => ({ dividend: REWARD_PERCENT }),

  'GET /v1/shareStatistics': ({ account, text }): AnswerTo<typeof api.getShareStatistic> => {
    const today = dayIn(0)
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
