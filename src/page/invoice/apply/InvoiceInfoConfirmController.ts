import { type Records, tellFailure } from '@/app/feedback/tellFailure'
import { action } from '@/app/state/action'
import { Loader } from '@/app/state/Loader'
import type { Entry } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'
import { Reactive } from '@/navigation/Reactive'
import type { InvoiceApplication } from '@/service/api/invoice'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'
import { splitAttention } from './attention'

const sentInvoices: Records = { name: '开票记录', open: () => navigator.open('/me/order/invoice/record') }

export class InvoiceInfoConfirmController extends Reactive {
  private readonly notice = new Loader(() => MainService.getAttentionString())

  readonly drawBill = action(async (application: InvoiceApplication) => {
    const answer = await MainService.invoiceApply(application)
    if (answer.code !== SUCCESS) return tellFailure(answer, '开票失败', sentInvoices)
    this.onSent({ id: answer.data?.id ?? undefined })
  })

  constructor(
    sheet: Pick<Entry, 'beforeBack'>,
    private readonly onSent: (invoice: { id?: number }) => void,
  ) {
    super()
    // Closed meanwhile, it would leave the form ready for a second invoice.
    sheet.beforeBack(() => !this.drawBill.isRunning)
    void this.notice.refresh()
  }

  get attention() {
    return splitAttention(this.notice.data?.content ?? '', this.notice.data?.key_word ?? '')
  }
}
