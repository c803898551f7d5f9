import type { WalletLogEntry, WithdrawLogEntry } from '@/service/api/payment/wallet'

/** Where some money stands. */
export interface MoneyState {
  readonly text: string
  readonly tone: 'waiting' | 'arrived' | 'returned'
}

const waiting = (text: string): MoneyState => ({ text, tone: 'waiting' })
const arrived = (text: string): MoneyState => ({ text, tone: 'arrived' })
const returned = (text: string): MoneyState => ({ text, tone: 'returned' })

/** The first row that fits holds; one without kinds of business fits all. */
const LOG_STATES: [status: number, state: MoneyState, business?: number[]][] = [
  [0, waiting('待结算'), [1, 3]],
  [0, waiting('提现中'), [2]],
  [1, arrived('已到账'), [2]],
  [1, arrived('已结算')],
  [2, returned('已取消')],
]

export function logState({ status, business = 0 }: WalletLogEntry): MoneyState {
  const row = LOG_STATES.find(([value, , kinds]) => value === status && (kinds?.includes(business) ?? true))
  return row?.[1] ?? waiting('冻结')
}

const WITHDRAWAL_STATES = new Map([
  [0, waiting('待审核')],
  [1, waiting('审核失败')],
  [2, waiting('提现中')],
  [3, returned('提现失败\n(已退回钱包)')],
  [4, arrived('已到账')],
])

export const withdrawalState = ({ status = -1 }: WithdrawLogEntry) => WITHDRAWAL_STATES.get(status) ?? waiting('审核中')

const WAYS = new Map([
  [1, '模拟支付1'],
  [2, '微信'],
  [3, '支付宝'],
])

export const withdrawalTitle = ({ pay_type = 0 }: WithdrawLogEntry) => `提现到${WAYS.get(pay_type) ?? '模拟'}`
