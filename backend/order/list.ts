import type { OrderRecord } from '../../src/service/api/order.ts'
import type * as api from '../../src/service/MainService.ts'
import { ProductType } from '../../src/service/model/kinds.ts'
import { type OrderStage, stageOf, wasPaid } from '../../src/service/model/orderStage.ts'
import { formatFixed } from '../../src/util/money.ts'
import { type AnswerTo, type Endpoints, refuse, type Whole } from '../base/endpoint.ts'
import type { Account } from '../base/people.ts'
import { newestFirst } from '../base/time.ts'
import { cancelOrder, describeOrder, move } from './life.ts'
import { rulesOf } from './refundRules.ts'
import { type Order, orders, ownOrder, shownDeadline } from './store.ts'

const isAt =
  (...stages: OrderStage[]) =>
  (order: Order) =>
    stages.includes(stageOf(order))

/** The tabs of the app's list of orders, without the first, which has all. The app also shows how many orders each has. */
const orderGroups = {
  pay_unpaid: isAt('unpaid'),
  be_confirmed: isAt('toConfirm'),
  not_traveled: isAt('toTravel'),
  be_evaluated: isAt('toReview'),
  after_sales: isAt('refunding', 'refunded'),
}

const isOver = isAt('cancelled', 'refunded', 'toReview', 'completed')

/** Custom trips have a list of their own, and goods are listed only when they are asked for. */
function listedOrders({ id }: Account, type: number): Order[] {
  const isAsked = ({ product_type }: Order) => (type ? product_type === type : product_type !== ProductType.goods)
  return orders
    .list({ user_id: id })
    .filter((order) => !order.deleted && order.product_type !== ProductType.customTrip && isAsked(order))
}

export function countOrders(account: Account): Record<keyof typeof orderGroups, number> {
  const own = listedOrders(account, ProductType.all)
  const counts = Object.entries(orderGroups).map(([group, belongs]) => [group, own.filter(belongs).length])
  return Object.fromEntries(counts)
}

function orderRecord(order: Order): Whole<OrderRecord> {
  const { id, order_id, product_type, pid, status, package_status, refund_status, amount } = order
  const { created_at, success_time, updated_at, voucher = null, invoice_id = null } = order
  return {
    id,
    order_id,
    product_type,
    product_id: order.product_id,
    pid,
    status,
    package_status,
    refund_status,
    amount: formatFixed(amount),
    realAmount: formatFixed(wasPaid(order) ? amount : 0),
    fee: formatFixed(stageOf(order) === 'refunded' ? (order.refund?.fee ?? amount) : 0),
    created_at,
    out_time: shownDeadline(order),
    success_time,
    updated_at,
    refund_time: order.refund?.asked_at ?? null,
    voucher,
    rule_explain: rulesOf(order),
    is_invoice: invoice_id !== null,
    invoice_id,
    ...describeOrder(order),
  }
}

const notAGift = (order: Order): Order => (order.pid ? refuse('赠品随主订单一起处理') : order)

export const endpoints: Endpoints = {
  'GET /order/mineV2': ({ account, number, page }): AnswerTo<typeof api.orderList> => {
    const inTab = [() => true, ...Object.values(orderGroups)][number('status', 0)] ?? refuse('没有这种订单状态')
    return page(newestFirst(listedOrders(account, number('type', 0)).filter(inTab)), orderRecord)
  },

  'GET /order/info': ({ account, text }): AnswerTo<typeof api.orderInfo> =>
    orderRecord(ownOrder(account, text('order_id'))),

  'GET /order/cancel': ({ account, text }): AnswerTo<typeof api.orderCancel> => {
    cancelOrder(notAGift(ownOrder(account, text('order_id'))))
  },

  'GET /order/delete': ({ account, text }): AnswerTo<typeof api.orderDelete> => {
    const order = notAGift(ownOrder(account, text('order_id')))
    if (!isOver(order)) refuse('订单尚未结束，不能删除')
    move(order, { deleted: true })
  },
}
