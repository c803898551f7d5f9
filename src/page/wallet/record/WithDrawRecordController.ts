import { Pager } from '@/app/state/Pager'
import { Controller } from '@/navigation/controller'
import * as MainService from '@/service/MainService'

export class WithDrawRecordController extends Controller<'/me/wallet/withdraw_record'> {
  readonly recordList = new Pager((page) => MainService.getWalletOutLog({ page }))

  override onInit() {
    void this.recordList.refresh()
  }
}
