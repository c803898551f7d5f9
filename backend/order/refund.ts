import type { RefundReason } from '../../src/service/api/order.ts'
import type * as api from '../../src/service/MainService.ts'
import { RefundStatus, stageOf, wasPaid } from '../../src/service/model/orderStage.ts'
import { addAmounts, formatFixed } from '../../src/util/money.ts'
import { type AnswerTo, type Call, type Endpoints, refuse } from '../base/endpoint.ts'
import type { Action, Line, StaffTable } from '../base/operator.ts'
import { mustBeShown } from '../base/shown.ts'
import { moment, newestFirst } from '../base/time.ts'
import { readAssets } from '../personal/file/index.ts'
import { move, refundOrder, sellerOf } from './life.ts'
import { asCell, explains, says } from './orderedFacts.ts'
import { rulesOf, termsOf } from './refundRules.ts'
import { type KeptRefund, type Order, orders, ownOrder } from './store.ts'

const reasons: RefundReason[] = [
  { id: 1, reason: '行程有变，不想去了' },
  { id: 2, reason: '工作或学业安排冲突' },
  { id: 3, reason: '日期、人数等信息填写错误' },
  { id: 4, reason: '身体不适，无法出行' },
  { id: 5, reason: '天气或航班原因' },
  { id: 6, reason: '签证或证件未办妥' },
  { id: 7, reason: '其他原因' },
]

const LONGEST_CAPTION = 200

const reasonsFor = (order: Order) => sellerOf(order)?.refundReasons ?? reasons

const reasonOf = (order: Order, id: number) => reasonsFor(order).find((one) => one.id === id)

const orderOf = ({ account, text }: Call) => ownOrder(account, text('order_id'))

const openRequestOf = (order: Order): KeptRefund =>
  (stageOf(order) === 'refunding' && order.refund) || refuse('没有待处理的退款申请')

function readRequest(call: Call, order: Order): KeptRefund {
  const { number, text } = call
  const { rule_id, fee } = termsOf(order)
  if (!wasPaid(order) || !rule_id) refuse('当前订单无法退款')
  const { id: refund_id } = reasonOf(order, number('refund_id')) ?? refuse('请选择退款原因')
  const [phone, caption] = [call.phone(), text('caption', '', LONGEST_CAPTION, '退款说明')]
  const back = formatFixed(fee)
  mustBeShown(call, 'shown_fee', back, `可退金额已变为￥${back}`)
  return {
    refund_id,
    phone,
    caption,
    assets: readAssets(call),
    rule_id,
    fee,
    asked_at: order.refund?.asked_at ?? moment(),
  }
}

const SAID = ['refund_id', 'phone', 'caption', 'assets'] as const

export const endpoints: Endpoints = {
  'GET /order/pre_refund': (call): AnswerTo<typeof api.preRefund> => {
    const order = orderOf(call)
    const { rule_id, fee } = termsOf(order)
    return { list: reasonsFor(order), can_refund_fee: formatFixed(fee), refund_rule_id: rule_id }
  },

  'GET /order/rule_explain': (call): AnswerTo<typeof api.refundRule> => rulesOf(orderOf(call)),

  'GET /order/refund_info': (call): AnswerTo<typeof api.refundInfo> => {
    const order = orderOf(call)
    const { refund_id, phone, caption, assets, rule_id, fee } = order.refund ?? refuse('没有退款申请')
    return {
      // An order has one request at most, so the request needs no id of its own.
      id: order.id,
      refund_id,
      apply_fee: formatFixed(fee),
      caption,
      assets: JSON.stringify(assets),
      other_info: { phone, refund_rule_id: rule_id },
    }
  },

  'GET /order/refund_v2': (call): AnswerTo<typeof api.orderRefundV2> => {
    const order = orderOf(call)
    const changed = call.number('id', 0)
    if (changed && changed !== order.id) refuse('没有这条退款申请')
    if (changed) openRequestOf(order)
    else if (order.refund_status !== RefundStatus.none) refuse('该订单已申请过退款')
    const request = readRequest(call, order)
    // A request that says nothing new keeps its state: the staff may have accepted it already.
    if (order.refund && SAID.every((key) => String(order.refund?.[key]) === String(request[key]))) return
    orders.change(order, { refund: request })
    move(order, { refund_status: RefundStatus.asked })
  },

  'GET /order/refund/cancel': (call): AnswerTo<typeof api.orderRefundCancel> => {
    const order = orderOf(call)
    openRequestOf(order)
    move(order, { refund_status: RefundStatus.none, refund: undefined })
    sellerOf(order)?.refundWithdrawn?.(order)
  },
}

function accept(order: Order, typed: string): void {
  const request = openRequestOf(order)
  const fee = typed ? Number(typed) : request.fee
  if (!(fee >= 0 && fee <= order.amount)) refuse(`退款金额应在 0 到 ${formatFixed(order.amount)} 元之间`)
  refundOrder(orders.change(order, { refund: { ...request, fee: addAmounts(fee) } }))
}

/** Pays what was asked for, or another amount. */
export const payBack = (order: Order): Action => ({
  asks: ['另定金额（选填）'],
  mayBeEmpty: true,
  run: (typed = '') => accept(order, typed),
})

/** What the staff reads of the refund request for an order. */
export const refundLines = (order: Order): Line[] =>
  order.refund
    ? [...asCell(says('退款原因', reasonOf(order, order.refund.refund_id)?.reason)), explains(order.refund)]
    : []

/** A table of the open requests among some orders, with what the staff can do about each. */
export function refundTable(
  title: string,
  list: () => Order[],
  actionsOf: (order: Order) => Record<string, Action>,
): StaffTable {
  return {
    title,
    columns: ['订单号', '产品', '申请', '申请金额'],
    rows: () =>
      newestFirst(list()).flatMap((order) => {
        if (stageOf(order) !== 'refunding' || !order.refund) return []
        const { order_id, title, refund } = order
        return {
          id: order_id,
          cells: [order_id, [{ text: title }], refundLines(order), `￥${formatFixed(refund.fee)}`],
          actions: actionsOf(order),
        }
      }),
  }
}

export const staffTable = refundTable(
  '退款',
  () => orders.list().filter((order) => sellerOf(order)?.ownTable !== 'steps and refunds'),
  (order) => ({ 同意退款: payBack(order) }),
)
