import { watch } from 'vue'
import { Loader } from '@/app/state/Loader'
import type { Entry } from '@/navigation/Entry'
import type { OrderRecord } from '@/service/api/order'
import { formatFixed } from '@/util/money'
import { loadRefund, type RefundBasis } from './loadRefund'
import { RefundForm } from './RefundForm'

export interface RefundArgument {
  order: OrderRecord
  /** Its open request is shown, and can be changed. */
  isModify: boolean
}

/** The refund form of an order. It can be filled in once its `terms` are there, which the page loads. */
export class OrderRefundForm extends RefundForm {
  readonly terms: Loader<RefundBasis>

  constructor(entry: Entry<RefundArgument, undefined>) {
    const { order, isModify } = entry.argument
    super(entry, () => order.order_id)
    this.terms = new Loader(() => loadRefund(order, isModify), { renews: 'afterRefusal' })
    watch(
      () => this.terms.data,
      (terms) => {
        if (!terms) return
        this.fill(terms.reasons, terms.stored)
        this.shownFee = formatFixed(terms.amount)
      },
    )
  }
}
