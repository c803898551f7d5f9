import { succeeds } from '@/app/feedback/succeeds'
import { action } from '@/app/state/action'
import { ifStillSo } from '@/app/state/ifStillSo'
import type { RemoteData } from '@/app/state/RemoteData'
import { payOrder } from '@/booking/pay/payOrder'
import { ask } from '@/navigation/ask'
import type { Entry } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'
import type { CustomOrder } from '@/service/api/custom-trip'
import * as MainService from '@/service/MainService'
import { ProductType } from '@/service/model/kinds'
import { addAmounts } from '@/util/money'
import CustomTripPriceSheet from './CustomTripPriceSheet.vue'
import type { TripButton } from './tripStates'

const MADE_OFFLINE = 2

/** The list of trips or the page of one: both have these buttons. */
export interface TripScreen {
  readonly entry: Entry
  readonly source: RemoteData
  /** The trip in its newest state, from the data of that list or page. */
  find(id: number): CustomOrder | undefined
  reload(): unknown
  deleted(): unknown
}

const statusOf = ({ status }: CustomOrder) => status

/** What the buttons of a custom trip do. An outdated button does nothing but show the trip's current state. */
export class TripActions {
  constructor(private readonly screen: TripScreen) {}

  readonly press = action(
    async (button: TripButton, { id }: CustomOrder) => {
      const { source, find } = this.screen
      const now = await ifStillSo(source, () => find(id), statusOf)
      if (now) await this[button](now)
    },
    (_, { id }) => id,
  )

  /** The button of this trip that was tapped and is still at work. */
  runningFor({ id }: CustomOrder): TripButton | undefined {
    return this.press.runningWith(id)?.[0]
  }

  protected async cancel({ id }: CustomOrder) {
    if ((await ask({ title: '取消订单您将不能享受定制服务', content: '是否确认取消？' })) !== 'confirm') return
    if (await succeeds(MainService.cancelCustomOrder({ id }), '取消订单失败', { hidesReason: true }))
      await this.screen.reload()
  }

  protected async delete({ id }: CustomOrder) {
    if ((await ask({ title: '删除订单', content: '是否确定删除？' })) !== 'confirm') return
    if (await succeeds(MainService.deleteCustomOrder({ id }), '删除订单失败', { hidesReason: true }))
      await this.screen.deleted()
  }

  protected plan({ id, status }: CustomOrder) {
    return navigator.open('/home/jp/custom_travel/customTravelPlanDetail', { id, status })
  }

  /** Shows the price in a sheet, which also has the button to pay if the order can be paid now. */
  protected async pay(order: CustomOrder) {
    const { entry, source } = this.screen
    const onPay = () =>
      payOrder({
        from: entry,
        type: ProductType.customTrip,
        amount: () => addAmounts(order.discounted_price),
        request: (pay) => MainService.payCustomOrder({ id: order.id, ...pay }),
        replacesPage: true,
      })
    await navigator.sheet(CustomTripPriceSheet, { order, onPay })
    void source.refetch()
  }

  protected refund(order: CustomOrder) {
    if (order.online !== MADE_OFFLINE) return this.seeRefund(order)
    return ask({ content: '由于此订单不是线上订单，无法进行 线上退款，请联系客服进行线下退款申请。', hideCancel: true })
  }

  protected seeRefund({ id }: CustomOrder) {
    return navigator.open('/ReturnMoneyPage', id)
  }
}
