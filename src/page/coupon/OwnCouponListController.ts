import { Pager } from '@/app/state/Pager'
import { Controller } from '@/navigation/controller'
import * as MainService from '@/service/MainService'

export class OwnCouponListController extends Controller<'/me/myCoupon'> {
  /** The position of a tab is the `status` by which its list is requested. */
  readonly couponTabs = ['最近领取', '即将失效', '已经失效']
  tabStatus = 0
  readonly couponList = new Pager((page) => MainService.myCoupon({ page, status: this.tabStatus }))

  override onInit() {
    void this.couponList.load()
  }

  chooseTab(status: number) {
    this.tabStatus = status
    void this.couponList.load({ clear: true })
  }
}
