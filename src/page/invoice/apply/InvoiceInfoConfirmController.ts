import { ToastUtil } from '@/app/feedback/ToastUtil'
import { wordsFor } from '@/app/feedback/wordsFor'
import { action } from '@/app/state/action'
import { Loader } from '@/app/state/Loader'
import type { Entry } from '@/navigation/Entry'
import { Reactive } from '@/navigation/Reactive'
import type { InvoiceApplication } from '@/service/api/invoice'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'
import { splitAttention } from './attention'

export class InvoiceInfoConfirmController extends Reactive {
  private readonly notice = new Loader(() => MainService.getAttentionString())

  readonly drawBill = action(async (application: InvoiceApplication) => {
    const answer = await MainService.invoiceApply(application)
    if (answer.code !== SUCCESS) return ToastUtil.showToast(wordsFor(answer, '开票失败'))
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
