import { watch } from 'vue'
import { tellFailures } from '@/app/feedback/tellFailures'
import { customOrdersWanted } from '@/app/jump/backToOrders'
import { Pager, rowsIn } from '@/app/state/Pager'
import { refetchWithNotices } from '@/app/user/refetchWithNotices'
import { Controller } from '@/navigation/controller'
import * as MainService from '@/service/MainService'
import { TripActions } from '../order/TripActions'

export class CustomTripOrderListTabController extends Controller {
  /** The numbers are filters of the back end, not states of orders. */
  readonly tabs = [
    { value: 0, label: '全部' },
    { value: 2, label: '待确认' },
    { value: 3, label: '待付款' },
    { value: 4, label: '未出行' },
    { value: 5, label: '已完成' },
    { value: 6, label: '售后/退款' },
  ]
  filter = 0

  /** The back end sends all orders at once: there is only one page. */
  readonly orders = new Pager(() =>
    rowsIn(MainService.getCustomTravelList({ status: this.filter }), (data) => ({ result: data.result, total: 0 })),
  )

  readonly actions = new TripActions({
    entry: this.entry,
    source: this.orders,
    find: (id) => this.orders.items.find((trip) => trip.id === id),
    reload: () => this.load(),
    deleted: () => this.load(),
  })

  override onInit() {
    tellFailures(this.orders, '获取定制游订单列表失败')
    refetchWithNotices(this.orders)
    watch(customOrdersWanted, () => this.tabChange(0))
    void this.load()
  }

  load({ clear = false } = {}) {
    return this.orders.load({ clear })
  }

  tabChange(filter: number) {
    this.filter = filter
    void this.load({ clear: true })
  }
}
