import { Pager } from '@/app/state/Pager'
import { Controller } from '@/navigation/controller'
import * as MainService from '@/service/MainService'

const ALL_STATES = -1

export class WalletDetailController extends Controller<'/WalletDetail'> {
  readonly tabs = [
    { value: 1, label: '收入明细' },
    { value: 2, label: '支出明细' },
  ] as const
  type: 1 | 2 = 1
  readonly logList = new Pager((page) => MainService.getWalletLog({ page, type: this.type, status: ALL_STATES }))

  override onInit() {
    void this.logList.refresh()
  }

  chooseTab(type: 1 | 2) {
    this.type = type
    void this.logList.refresh({ clear: true })
  }
}
