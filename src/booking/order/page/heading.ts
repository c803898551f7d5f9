import type { OrderRecord } from '@/service/api/order'
import { ProductType } from '@/service/model/kinds'
import { type OrderStage, stageOf } from '@/service/model/orderStage'
import { stateWords } from '../orderStates'
import { formatTimeLeft } from '../payDeadline'

const lines: Record<Exclude<OrderStage, 'unpaid'>, string> = {
  cancelled: '交易关闭，订单已取消',
  refunding: '订单正在退款，等待处理',
  refunded: '订单已退款',
  toConfirm: '订单进行中，待商家确认',
  toTravel: '商家已确认，等待出行',
  underWay: '订单进行中',
  toReview: '交易完成，等待评价',
  completed: '交易已完成',
}

export function headingOf(
  order: OrderRecord,
  secondsToPay: number,
  type = ProductType.tour,
): { title: string; line: string } {
  // "等待出行" doesn't suit a visa.
  const stage = type === ProductType.visa && stageOf(order) === 'toTravel' ? 'underWay' : stageOf(order)
  return {
    title: stage === 'refunded' ? `已退款 ￥${order.fee ?? 0}` : stateWords(order, type),
    line: stage === 'unpaid' ? `若未付款，订单将于${formatTimeLeft(secondsToPay)}后自动关闭` : lines[stage],
  }
}
