import { randomBytes } from 'node:crypto'
import type { PaymentStart } from '../../src/service/api/common.ts'
import type { PayWay } from '../../src/service/api/order.ts'
import type * as api from '../../src/service/MainService.ts'
import { PayType } from '../../src/service/model/kinds.ts'
import { PaymentStatus } from '../../src/service/model/orderStage.ts'
import { formatFixed } from '../../src/util/money.ts'
import { keysOf } from '../../src/util/record.ts'
import { type AnswerTo, type Call, type Endpoints, refuse, type Whole } from '../base/endpoint.ts'
import type { StaffTable } from '../base/operator.ts'
import { picture } from '../base/picture.ts'
import { mustBeShown } from '../base/shown.ts'
import { collection, transaction } from '../base/store.ts'
import { markPaid, sellerOf } from './life.ts'
import { isUnpaid, type Order, orders, ownOrder } from './store.ts'

const payWays = [
  { id: 11, name: '微信支付', img: picture('pay-chat'), pay_type: PayType.weChat },
  { id: 12, name: '支付宝', img: picture('pay-shield'), pay_type: PayType.alipay },
  { id: 13, name: '云闪付', img: picture('pay-card'), pay_type: PayType.unionPay },
] satisfies PayWay[]

export const findPayWay = (id: number) => payWays.find((way) => way.id === id) ?? refuse('不支持这种支付方式')

/** What the payment provider does with the next payments. The staff chooses, so that each case can be tried. */
const behaviours = {
  byHand: '等待付款人确认',
  byItself: '几秒后自动到账',
  never: '始终不到账',
  walletLink: '跳转到钱包应用',
} as const
type Behaviour = keyof typeof behaviours

const provider = collection<{ id: number; behaviour: Behaviour }>('payProvider')
const currentBehaviour = () => provider.list().at(-1)?.behaviour ?? 'byHand'

const AUTO_PAY_MS = 4000

/** An attempt to pay an order. */
export interface Attempt {
  readonly id: number
  /** Secret part of the pay page's address, which has no login. */
  readonly ticket: string
  readonly order_id: string
  readonly pay_config_id: number
  readonly behaviour: Behaviour
  readonly started: number
  readonly hasLapsed?: true
}

/** An order has one at most: a new try ends the earlier one. */
export const attempts = collection<Attempt>('payAttempts')

/** The answer to every request that pays an order, new or old. Reads the request's `pay_config_id`. */
export function startPayment(call: Call, order: Order): Whole<PaymentStart> {
  if (!isUnpaid(order)) refuse('订单已支付或已关闭')
  if (order.pid) refuse('赠品随主订单一起支付')
  sellerOf(order)?.mustBePayable?.(order)
  const due = formatFixed(order.amount)
  mustBeShown(call, 'shown_amount', due, `应付金额已变为￥${due}`)
  const { order_id } = order
  for (const earlier of attempts.list({ order_id })) attempts.remove(earlier)
  const pay_config_id = findPayWay(call.number('pay_config_id')).id
  const { ticket } = attempts.add({
    ticket: randomBytes(18).toString('base64url'),
    order_id,
    pay_config_id,
    behaviour: currentBehaviour(),
    started: Date.now(),
  })
  return { order_id, pay_config_id, pay_url: `${call.origin}/pay/${ticket}` }
}

/**
 * Ends the payment of a surcharge that is no longer wanted, as for a rebooking that was given up. The order counts as paid
 * again, but a payment page that is still open mustn't say that it has just been paid there.
 */
export function lapseAttempts(order_id: string): void {
  for (const attempt of attempts.list({ order_id })) attempts.change(attempt, { behaviour: 'never', hasLapsed: true })
}

/** The money arrives, unless the order has been paid or closed meanwhile. */
export function settle(attempt: Attempt): void {
  const order = orders.first({ order_id: attempt.order_id })
  transaction(() => {
    // A payment counts once, even if the order needs another one later.
    attempts.change(attempt, { behaviour: 'never' })
    if (order && isUnpaid(order)) markPaid(order)
  })
}

export function settleDuePayments(): void {
  for (const attempt of attempts.list({ behaviour: 'byItself' })) {
    if (Date.now() - attempt.started >= AUTO_PAY_MS) settle(attempt)
  }
}

export const endpoints: Endpoints = {
  'GET /recharge/paylist': (): AnswerTo<typeof api.payList> => payWays,

  'POST /recharge/payRestart': (call): AnswerTo<typeof api.rePay> =>
    startPayment(call, ownOrder(call.account, call.text('order_id'))),

  'GET /recharge/pay_status': ({ account, text }): AnswerTo<typeof api.rechargeStatus> => {
    const { order_id, status } = ownOrder(account, text('order_id'))
    return { status: attempts.first({ order_id })?.hasLapsed ? PaymentStatus.expired : status }
  },
}

export const staffTable: StaffTable = {
  title: '收银台',
  columns: ['之后发起的支付', '状态'],
  rows: () =>
    keysOf(behaviours).map((behaviour) => ({
      id: behaviour,
      cells: [behaviours[behaviour], behaviour === currentBehaviour() ? '使用中' : ''],
      actions: { 使用: () => provider.add({ behaviour }) },
    })),
}
