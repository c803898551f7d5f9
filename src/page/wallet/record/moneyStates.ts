import type { WalletLogEntry, WithdrawLogEntry } from '@/service/api/wallet'
import { Business, Payout, PayType, Settling } from '@/service/model/kinds'

/** Where a sum of money is on its way: still waiting, arrived or given back. */
export interface MoneyState {
  readonly text: string
  readonly tone: 'waiting' | 'arrived' | 'returned'
}

const waiting = (text: string): MoneyState => ({ text, tone: 'waiting' })
const arrived = (text: string): MoneyState => ({ text, tone: 'arrived' })
const returned = (text: string): MoneyState => ({ text, tone: 'returned' })

/**
 * The states of the entries in the wallet's history. The first row with an entry's status and kind of business counts.
 * A row without kinds holds for all.
 */
const LOG_STATES: [status: Settling, state: MoneyState, business?: Business[]][] = [
  [Settling.pending, waiting('待结算'), [Business.reward, Business.bonus]],
  [Settling.pending, waiting('提现中'), [Business.withdrawal]],
  [Settling.settled, arrived('已到账'), [Business.withdrawal]],
  [Settling.settled, arrived('已结算')],
  [Settling.cancelled, returned('已取消')],
]

export function logState({ status, business }: WalletLogEntry): MoneyState {
  const row = LOG_STATES.find(
    ([value, , kinds]) => value === status && (!kinds || kinds.some((kind) => kind === business)),
  )
  return row?.[1] ?? waiting('冻结')
}

const WITHDRAWAL_STATES: Record<number, MoneyState> = {
  [Payout.asked]: waiting('待审核'),
  [Payout.rejected]: waiting('审核失败'),
  [Payout.underWay]: waiting('提现中'),
  [Payout.failed]: returned('提现失败\n(已退回钱包)'),
  [Payout.arrived]: arrived('已到账'),
}

export const withdrawalState = ({ status = -1 }: WithdrawLogEntry) => WITHDRAWAL_STATES[status] ?? waiting('审核中')

const WAYS: Record<number, string> = {
  [PayType.trial]: '模拟支付1',
  [PayType.weChat]: '微信',
  [PayType.alipay]: '支付宝',
}

export const withdrawalTitle = ({ pay_type = 0 }: WithdrawLogEntry) => `提现到${WAYS[pay_type] ?? '模拟'}`
