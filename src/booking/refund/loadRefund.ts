import type { OrderKey, OrderRecord, RefundReason, StoredRefund } from '@/service/api/order'
import * as MainService from '@/service/MainService'
import { type BaseModel, SUCCESS } from '@/service/model/BaseModel'
import { ProductType } from '@/service/model/kinds'
import { type Amount, subtractAmount } from '@/util/money'

/** All that the form needs before it can be filled in. */
export interface RefundBasis {
  readonly reasons: RefundReason[]
  readonly amount: Amount
  readonly ruleId: number
  readonly stored?: StoredRefund
}

export const keyOf = ({ product_type, order_id }: OrderRecord): OrderKey => ({
  type: product_type ?? ProductType.tour,
  order_id,
})

export async function loadRefund(order: OrderRecord, isModify: boolean): Promise<BaseModel<RefundBasis>> {
  const { order_id } = order
  const [quote, stored, charge] = await Promise.all([
    MainService.preRefund(keyOf(order)),
    isModify ? MainService.refundInfo({ order_id }) : undefined,
    // A request keeps the terms of the day when it was made.
    order.product_type === ProductType.hotel && !isModify ? MainService.hotelCancel({ order_sn: order_id }) : undefined,
  ])
  if (quote.code !== SUCCESS) return quote
  if (stored && stored.code !== SUCCESS) return stored
  if (charge && charge.code !== SUCCESS) return charge

  const terms = stored?.data
    ? { amount: stored.data.apply_fee, ruleId: stored.data.other_info?.refund_rule_id ?? 0, stored: stored.data }
    : { amount: quote.data?.can_refund_fee, ruleId: quote.data?.refund_rule_id ?? 0 }
  const amount = charge ? Math.max(0, subtractAmount(order.amount, charge.data?.Amount)) : terms.amount
  return { ...quote, data: { ...terms, amount, reasons: quote.data?.list ?? [] } }
}
