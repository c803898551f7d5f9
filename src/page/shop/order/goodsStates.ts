import { isGift, type Standing } from '@/booking/order/orderStates'
import { headingOf } from '@/booking/order/page/heading'
import type { OrderRecord } from '@/service/api/order'
import { type OrderStage, stageOf } from '@/service/model/orderStage'

/**
 * Goods share their stages with trips. `toConfirm` means here that the parcel must still be sent, `toTravel` that it is
 * on its way.
 */
const goodsStates: Record<OrderStage, Standing> = {
  unpaid: { label: '待支付', tone: 'accent', buttons: ['pay', 'cancel'] },
  cancelled: { label: '已取消', tone: 'grey', buttons: ['delete'] },
  refunding: { label: '退款中', tone: 'urgent', buttons: ['withdrawRefund', 'seeRefund'] },
  refunded: { label: '已退款', tone: 'urgent', buttons: ['delete'] },
  toConfirm: { label: '待发货', tone: 'urgent', buttons: ['refund'] },
  toTravel: { label: '待收货', tone: 'grey', buttons: ['parcel', 'receive', 'refund'] },
  underWay: { label: '进行中', tone: 'grey', buttons: [] },
  toReview: { label: '待评价', tone: 'amber', buttons: ['review', 'delete'], hasMore: true },
  completed: { label: '已完成', tone: 'grey', buttons: ['delete'], hasMore: true },
}

export function goodsStanding(order: OrderRecord): Standing {
  const standing = goodsStates[stageOf(order)]
  return isGift(order) ? { ...standing, buttons: [], hasMore: false } : standing
}

/** The line below the heading of an order's page. At the other stages it is the same for goods as for trips. */
const lines: Partial<Record<OrderStage, string>> = {
  toConfirm: '等待商家发货',
  toTravel: '包裹已发货',
  toReview: '包裹已签收，等待评价',
}

export function goodsHeading(order: OrderRecord, secondsToPay: number): { title: string; line: string } {
  const line = lines[stageOf(order)]
  return line ? { title: goodsStanding(order).label, line } : headingOf(order, secondsToPay)
}
