import { ToastUtil } from '@/app/feedback/ToastUtil'
import { wordsFor } from '@/app/feedback/wordsFor'
import { Pager } from '@/app/state/Pager'
import { Controller } from '@/navigation/controller'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'

export class InvoiceTitleController extends Controller<'/me/order/invoice/title'> {
  readonly titles = new Pager((page) => MainService.invoiceTitle({ page, genre: 0 }))

  override onInit() {
    void this.titles.refresh()
  }

  async deleteInvoiceTitle(id: number): Promise<void> {
    const answer = await MainService.deleteInvoiceTitle({ id })
    ToastUtil.showToast(answer.code === SUCCESS ? '删除成功' : wordsFor(answer, '删除失败'))
    if (answer.code === SUCCESS) this.titles.remove((head) => head.id === id)
  }
}
