import { watch } from 'vue'
import { Loader } from '@/app/state/Loader'
import type { Entry } from '@/navigation/Entry'
import type { OrderRecord } from '@/service/api/order'
import { addAmounts, formatFixed } from '@/util/money'
import { tellNewSum, watchSum } from '../pay/newSum'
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
    this.terms = new Loader(() => loadRefund(order, isModify))
    watch(
      () => this.terms.data,
      (terms) => {
        if (!terms) return
        this.fill(terms.reasons, terms.stored)
        this.shownFee = formatFixed(terms.amount)
      },
    )
    watchSum(
      () => this.terms.data && { sum: addAmounts(this.terms.data.amount) },
      (sum) => tellNewSum(`可退金额已变为￥${formatFixed(sum)}`),
    )
  }
}
