import { Controller } from '@/navigation/controller'
import { addAmounts } from '@/util/money'
import { InvoiceForm } from './InvoiceForm'

export class InvoiceApplyController extends Controller<'/me/order/invoice/apply'> {
  readonly form = new InvoiceForm()
  readonly orderIds = this.entry.argument.map(({ id }) => id)
  readonly totalAmount = addAmounts(...this.entry.argument.map(({ amount }) => amount))

  async submitData(): Promise<void> {
    const invoice = await this.form.submit({ order_ids: this.orderIds })
    if (invoice) void this.entry.replace('/InvoiceApplySuccessPage', invoice.id)
  }
}
