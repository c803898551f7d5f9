import type { WithdrawWay } from '../../../src/service/api/wallet.ts'
import type * as api from '../../../src/service/MainService.ts'
import { Business, MessageCategory, MoneyFlow, Payout, PayType, Settling } from '../../../src/service/model/kinds.ts'
import { addAmounts, formatFixed } from '../../../src/util/money.ts'
import { beforeAccountDeletion, outlivesAccount } from '../../base/belongings.ts'
import { type AnswerTo, type Endpoints, refuse } from '../../base/endpoint.ts'
import type { StaffTable } from '../../base/operator.ts'
import { accounts, personOf } from '../../base/people.ts'
import { picture } from '../../base/picture.ts'
import { moment, newestFirst } from '../../base/time.ts'
import { bindingsOf } from '../account/bindings.ts'
import { consumeOwnCode } from '../account/ownCode.ts'
import { notify, paragraphs } from '../message/notify.ts'
import './seed/notices.ts'
import { ageOf, seededIncome, seededWithdrawals } from './seed/wallet.ts'

const MINIMUM = 50

interface Money {
  readonly id: number
  readonly user_id: number
  readonly amount: number
  readonly status: number
  readonly created_at: string
}

interface Income extends Money {
  readonly title: string
  readonly business: number
  /** The friend's order that earned it. */
  readonly order_id?: string
}

interface Withdrawal extends Money {
  readonly pay_type: number
}

const incomes = outlivesAccount<Income>('walletIncomes', () =>
  seededIncome.map(([days, title, amount, business, status], place) => ({
    id: place + 1,
    user_id: 1,
    created_at: moment(-ageOf('earned', days)),
    title,
    amount,
    business,
    status,
  })),
)

const withdrawals = outlivesAccount<Withdrawal>('withdrawals', () =>
  seededWithdrawals.map(([days, pay_type, amount, status], place) => ({
    id: place + 1,
    user_id: 1,
    created_at: moment(-ageOf('withdrawn', days)),
    pay_type,
    amount,
    status,
  })),
)

const ways = [
  { id: 21, name: '微信', img: picture('pay-chat'), pay_type: PayType.weChat, needs: 'wx_openid' },
  { id: 22, name: '支付宝', img: picture('pay-shield'), pay_type: PayType.alipay, needs: 'ali_openid' },
] as const satisfies (WithdrawWay & { needs: string })[]

function credit(user_id: number, amount: number): void {
  accounts.change({ id: user_id }, ({ wallet }) => ({ wallet: addAmounts(wallet, amount) }))
}

function tell({ user_id, amount }: Pick<Money, 'user_id' | 'amount'>, title: string, text: string): void {
  notify(user_id, MessageCategory.wallet, { title, content: paragraphs(`￥${formatFixed(amount)} ${text}`) })
}

/** Money that was won or exchanged: it can be withdrawn at once. */
export function giveMoney(user_id: number, title: string, amount: number): void {
  incomes.add({ user_id, title, amount, business: Business.activity, status: Settling.settled, created_at: moment() })
  credit(user_id, amount)
  tell({ user_id, amount }, '红包已到账', '已存入钱包。')
}

/** What a friend's order earns its inviter. It can be withdrawn once it is settled. */
export interface Reward {
  readonly user_id: number
  readonly order_id: string
  readonly amount: number
  readonly created_at: string
  readonly status: Settling
}

export function bookReward({ status, ...reward }: Reward): void {
  const { order_id } = reward
  const known = incomes.first({ order_id })
  if (!known) tell(reward, '好友下单了', '的奖励会在好友的行程结束后到账。')
  const income =
    known ?? incomes.add({ ...reward, title: '好友下单奖励', business: Business.reward, status: Settling.pending })
  if (income.status !== Settling.pending || status === Settling.pending) return
  incomes.change(income, { status })
  if (status === Settling.settled) {
    credit(income.user_id, income.amount)
    tell(income, '奖励已到账', '已存入钱包，可以提现了。')
  } else tell(income, '奖励已取消', '的奖励因好友退款而取消。')
}

const EXPENSE_BY_PAYOUT: Record<number, number> = {
  [Payout.arrived]: Settling.settled,
  [Payout.rejected]: Settling.cancelled,
  [Payout.failed]: Settling.cancelled,
}

/** Withdrawals are the wallet's only expenses. */
const asExpense = (withdrawal: Withdrawal): Income => ({
  ...withdrawal,
  title: '余额提现',
  business: Business.withdrawal,
  status: EXPENSE_BY_PAYOUT[withdrawal.status] ?? Settling.pending,
})

const isOpen = (withdrawal: Withdrawal) => asExpense(withdrawal).status === Settling.pending

/** If a withdrawal fails, its money comes back to the wallet. So the account can't be deleted before. */
beforeAccountDeletion((user_id) => {
  if (withdrawals.list({ user_id }).some(isOpen)) refuse('还有正在处理的提现，请等它到账后再注销')
})

const describe = ({ id, amount, status, created_at }: Money) => ({
  id,
  amount: formatFixed(amount),
  status,
  created_at,
})

export const endpoints: Endpoints = {
  'GET /user/wallet': ({ account }): AnswerTo<typeof api.userWallet> => {
    const frozen = incomes
      .list({ user_id: account.id })
      .filter(({ status }) => status !== Settling.settled && status !== Settling.cancelled)
    return {
      wallet: formatFixed(account.wallet),
      freeze: formatFixed(addAmounts(...frozen.map(({ amount }) => amount))),
      min_allow: formatFixed(MINIMUM),
    }
  },

  'GET /user/wallet/logList': ({ account, number, page }): AnswerTo<typeof api.getWalletLog> => {
    const own = { user_id: account.id }
    const entries = number('type') === MoneyFlow.income ? incomes.list(own) : withdrawals.list(own).map(asExpense)
    return page(newestFirst(entries), (one) => ({ ...describe(one), title: one.title, business: one.business }))
  },

  'GET /fund/outPayList': (): AnswerTo<typeof api.getWithdrawWay> => ways.map(({ needs, ...way }) => way),

  'GET /fund/outLog': ({ account, page }): AnswerTo<typeof api.getWalletOutLog> =>
    page(newestFirst(withdrawals.list({ user_id: account.id })), (one) => ({
      ...describe(one),
      pay_type: one.pay_type,
    })),

  'GET /fund/outApply': (call) => {
    const { account, number } = call
    consumeOwnCode(call, '钱包提现')
    const way = ways.find(({ id }) => id === number('tid')) ?? refuse('不支持这种提现方式')
    if (!bindingsOf(account)[way.needs]) refuse(`请先绑定${way.name}账户`)
    const amount = number('amount')
    if (amount !== addAmounts(amount)) refuse('提现金额最多两位小数')
    if (amount < MINIMUM) refuse(`最低提现额度为${MINIMUM}元`)
    if (amount > account.wallet) refuse('可提现余额不足')
    credit(account.id, -amount)
    withdrawals.add({ user_id: account.id, pay_type: way.pay_type, amount, status: Payout.asked, created_at: moment() })
    tell({ user_id: account.id, amount }, '提现申请已提交', `将转入你的${way.name}，到账后会通知你。`)
  },
}

function actionsOn(withdrawal: Withdrawal) {
  return {
    打款: () => {
      withdrawals.change(withdrawal, { status: Payout.arrived })
      tell(withdrawal, '提现已到账', '已转入你的收款账户。')
    },
    打款失败: () => {
      withdrawals.change(withdrawal, { status: Payout.failed })
      credit(withdrawal.user_id, withdrawal.amount)
      tell(withdrawal, '提现失败', '未能转出，已退回钱包。')
    },
  }
}

export const staffTables: StaffTable[] = [
  {
    title: '提现',
    columns: ['用户', '金额', '方式', '申请时间', '状态'],
    rows: () =>
      newestFirst(withdrawals.list()).map((one) => ({
        id: one.id,
        cells: [
          personOf(one.user_id).nickname,
          formatFixed(one.amount),
          ways.find(({ pay_type }) => pay_type === one.pay_type)?.name ?? '模拟',
          one.created_at,
          ['待打款', '已到账', '已退回'][asExpense(one).status] ?? '',
        ],
        actions: isOpen(one) ? actionsOn(one) : {},
      })),
  },
]
