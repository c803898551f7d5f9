import { ToastUtil } from '@/app/feedback/ToastUtil'
import { Pager, rowsIn } from '@/app/state/Pager'
import { AppTime } from '@/app/time/AppTime'
import { refetchWithNotices } from '@/app/user/refetchWithNotices'
import type { Entry } from '@/navigation/Entry'
import { Reactive } from '@/navigation/Reactive'
import type { OrderRecord } from '@/service/api/order'
import * as MainService from '@/service/MainService'
import type { ProductType } from '@/service/model/kinds'
import { type Change, OrderActions } from '../OrderActions'

export interface ListedOrder extends OrderRecord {
  /** On the server's clock. An order whose time was up by then shows no countdown. */
  readonly loadedAt: number
}

/** Each tab's index is the `status` by which its orders are requested. */
export const tabsOf = (labels: readonly string[]) => labels.map((label, value) => ({ label, value }))

/** The orders under one of a page's tabs, kept in step with what is done to them here and on the pages above. */
export class OrderList extends Reactive {
  readonly orders = new Pager((page) =>
    rowsIn(MainService.orderList({ status: this.status, page, type: this.type }), (data) => ({
      total: data.total,
      result: data.result?.map((order): ListedOrder => ({ ...order, loadedAt: AppTime.milliServerNow })),
    })),
  )

  readonly actions: OrderActions
  private readonly ownType: ProductType

  constructor(
    entry: Entry,
    public type: ProductType,
    public status = 0,
  ) {
    super()
    this.ownType = type
    entry.keepChoices(this, 'type', 'status')
    this.actions = new OrderActions({
      entry,
      source: this.orders,
      find: (id) => this.orders.items.find(({ order_id }) => order_id === id),
      changed: this.changed,
    })
    refetchWithNotices(this.orders)
    void this.orders.load()
  }

  /**
   * Undoes the user's choice of tab and product. Called when they come to see a certain order, which that choice may leave out.
   */
  showAll(): void {
    this.status = 0
    this.type = this.ownType
    void this.orders.load({ clear: true })
  }

  chooseTab(status: number): void {
    this.status = status
    void this.orders.load({ clear: true })
  }

  chooseType(type: ProductType): void {
    const clear = type !== this.type
    this.type = type
    void this.orders.load({ clear })
  }

  private async changed(change: Change) {
    if (change === 'refundWithdrawn') ToastUtil.showToast('已取消退款')
    // Not `load`, which begins again with the first page: whoever is far down the list stays there.
    await this.orders.refetchIfStale()
    if (change === 'cancelled') ToastUtil.showToast('取消成功')
    if (change === 'deleted') ToastUtil.showToast('删除成功')
  }
}
