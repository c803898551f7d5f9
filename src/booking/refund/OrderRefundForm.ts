import { watch } from 'vue'
import { Loader } from '@/app/state/Loader'
import { refetchWithNotices } from '@/app/user/refetchWithNotices'
import type { Entry } from '@/navigation/Entry'
import type { OrderRecord } from '@/service/api/order'
import * as MainService from '@/service/MainService'
import { stageOf } from '@/service/model/orderStage'
import { formatFixed } from '@/util/money'
import { keyOf, loadRefund, type RefundBasis } from './loadRefund'
import { RefundForm } from './RefundForm'

export interface RefundArgument {
  order: OrderRecord
  /** The order has an open refund request, which the form shows and changes. */
  isModify: boolean
}

/** The refund form of an order. It can be filled in once its `terms` are there, which the page loads. */
export class OrderRefundForm extends RefundForm {
  readonly terms: Loader<RefundBasis>
  private readonly record: Loader<OrderRecord>
  readonly isModify: boolean

  constructor(entry: Entry<RefundArgument, undefined>) {
    const { order, isModify } = entry.argument
    super(entry, () => order.order_id)
    this.isModify = isModify
    this.record = new Loader(() => MainService.orderInfo(keyOf(order)))
    this.record.setData(order)
    refetchWithNotices(this.record)
    this.terms = new Loader(() => loadRefund(order, isModify), { refetches: 'afterRefusal' })
    watch(
      () => this.terms.data,
      (terms) => {
        if (!terms) return
        this.fill(terms.reasons, terms.stored)
        this.shownFee = formatFixed(terms.amount)
      },
    )
  }

  /** The order in its present state. */
  get order(): OrderRecord | undefined {
    return this.record.data
  }

  /**
   * While the form is open, the money may come back. The request may also be withdrawn on another phone, or refused, which the
   * order doesn't tell apart. Or another phone has asked for the refund first. Then nothing is left to send here.
   */
  override get outcome(): string | undefined {
    const stage = this.order && stageOf(this.order)
    if (stage === 'refunded') return `已退款￥${this.order?.fee ?? 0}`
    // While this form is sending its request, the order may show it already.
    if (this.submit.isRunning || this.isModify === (stage === 'refunding')) return undefined
    return this.isModify ? '退款申请已结束' : '该订单已申请过退款'
  }
}
