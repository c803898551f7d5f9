import { watch } from 'vue'
import { AppTime } from '@/app/AppTime'
import { eventBus } from '@/app/eventBus'
import { Pager, rowsIn } from '@/app/Pager'
import { ToastUtil } from '@/app/ToastUtil'
import { type Change, OrderActions } from '@/booking/order/OrderActions'
import { Controller } from '@/navigation/controller'
import type { OrderRecord } from '@/service/api/order'
import { ProductType } from '@/service/kinds'
import * as MainService from '@/service/MainService'

/** A tab's place is the `status` that asks for its orders. */
export const statusTabs = ['全部', '待付款', '待确认', '未出行', '待评价', '售后/退款'].map((label, value) => ({
  label,
  value,
}))

export interface ListedOrder extends OrderRecord {
  /** On the server's clock. An order whose time was up by then shows no countdown. */
  readonly loadedAt: number
}

export class OrderListPageController extends Controller<'/reserve/orderList'> {
  statusIndex = statusTabs[this.entry.argument ?? 0]?.value ?? 0
  type = ProductType.all
  isFilterOpen = false

  readonly orders = new Pager((page) =>
    rowsIn(MainService.orderList({ status: this.statusIndex, page, type: this.type }), (data) => ({
      total: data?.total,
      result: data?.result?.map((order): ListedOrder => ({ ...order, loadedAt: AppTime.milliServerNow })),
    })),
  )

  readonly actions = new OrderActions({ entry: this.entry, changed: this.changed, reload: this.reload })

  /** An order changed while another page lay above the list. */
  private isOutOfDate = false

  override onInit() {
    void this.reload()
    eventBus.on('OrderChange', () => {
      this.isOutOfDate = true
    })
    watch(
      () => this.isOutOfDate && this.entry.isOnTop,
      (isDue) => isDue && this.reload(),
    )
    this.entry.beforeBack(() => {
      const wasOpen = this.isFilterOpen
      this.isFilterOpen = false
      return !wasOpen
    })
  }

  chooseTab(statusIndex: number) {
    this.statusIndex = statusIndex
    void this.reload({ clear: true })
  }

  chooseType(type: ProductType) {
    const clear = type !== this.type
    this.type = type
    this.isFilterOpen = false
    void this.reload({ clear })
  }

  private reload({ clear = false } = {}): Promise<void> {
    this.isOutOfDate = false
    return this.orders.refresh({ clear })
  }

  private async changed(change: Change) {
    if (change === 'refundWithdrawn') ToastUtil.showToast('已取消退款')
    await this.reload()
    if (change === 'cancelled') ToastUtil.showToast('取消成功')
    if (change === 'deleted') ToastUtil.showToast('删除成功')
  }
}
