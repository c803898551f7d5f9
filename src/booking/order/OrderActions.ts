import { succeeds } from '@/app/feedback/succeeds'
import { action } from '@/app/state/action'
import { ifStillSo } from '@/app/state/ifStillSo'
import type { RemoteData } from '@/app/state/RemoteData'
import { ask } from '@/navigation/ask'
import type { Entry } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'
import type { OrderRecord } from '@/service/api/order'
import * as MainService from '@/service/MainService'
import { ProductType } from '@/service/model/kinds'
import { statesOfOrder } from '@/service/model/orderStage'
import { type Payment, payOrder } from '../pay/payOrder'
import { mayRefund } from '../refund/mayRefund'
import type { OrderButton } from './orderStates'
import ParcelSheet from './sheet/ParcelSheet.vue'
import VoucherSheet from './sheet/VoucherSheet.vue'

export type Change = 'cancelled' | 'deleted' | 'refundWithdrawn' | 'received'

/** The list or the page that has the buttons. */
export interface OrderScreen {
  readonly entry: Entry
  readonly source: RemoteData
  /** The order as `source` has it now, after a refetch. */
  find(order_id: string): OrderRecord | undefined
  /** Tells the user what was done, and shows the order as it is now. */
  changed(change: Change): unknown
}

export const confirmDeleting = async (): Promise<boolean> =>
  (await ask({ title: '删除提示', content: '删除订单将无法查看，是否删除？', confirm: '立即删除' })) === 'confirm'

/** `word` names the request that is withdrawn. */
export const confirmWithdrawing = async (word = '退款'): Promise<boolean> =>
  (await ask({ title: '取消提示', content: `是否取消${word}`, confirm: `取消${word}` })) === 'confirm'

/** What the buttons of an order do. An outdated button does nothing but show the order's current state. */
export class OrderActions {
  /** `type`: the kind of product that a page was opened for. It counts even if the order itself names another. */
  constructor(
    private readonly screen: OrderScreen,
    private readonly type?: ProductType,
  ) {}

  readonly press = action(
    async (button: OrderButton, { order_id }: OrderRecord) => {
      const { source, find } = this.screen
      const now = await ifStillSo(source, () => find(order_id), statesOfOrder)
      if (now) await this[button](now)
    },
    (_, { order_id }) => order_id,
  )

  /** The button whose work isn't done yet. */
  runningFor({ order_id }: OrderRecord): OrderButton | undefined {
    return this.press.runningWith(order_id)?.[0]
  }

  protected pay(order: OrderRecord) {
    return this.payAgain(order, (pay) => MainService.rePay({ order_id: order.order_id, ...pay }))
  }

  protected payRebooking(order: OrderRecord) {
    return this.payAgain(order, (pay) => MainService.planeRebook({ order_number: order.order_id, ...pay }))
  }

  protected async cancel(order: OrderRecord) {
    const question = { title: '提示', content: '是否取消该订单', cancel: '不取消', confirm: '立即取消' }
    if (this.isGoods(order) && (await ask(question)) !== 'confirm') return
    const { order_id } = order
    if (await succeeds(MainService.orderCancel({ order_id }), '取消失败')) await this.screen.changed('cancelled')
  }

  protected async delete({ order_id }: OrderRecord) {
    if (!(await confirmDeleting())) return
    if (await succeeds(MainService.orderDelete({ order_id }), '删除失败')) await this.screen.changed('deleted')
  }

  protected async refund(order: OrderRecord) {
    if (!(await mayRefund(order, this.type, this.screen.entry))) return
    // The user may have gone elsewhere while the app asked the back end.
    if (this.screen.entry.isOnTop) await this.openRefund(order, false)
  }

  protected seeRefund(order: OrderRecord) {
    return this.openRefund(order, true)
  }

  protected async withdrawRefund({ order_id }: OrderRecord) {
    if (!(await confirmWithdrawing())) return
    if (await succeeds(MainService.orderRefundCancel({ order_id }), '取消失败')) {
      await this.screen.changed('refundWithdrawn')
    }
  }

  protected voucher({ voucher }: OrderRecord) {
    return navigator.sheet(VoucherSheet, { voucher })
  }

  protected review(order: OrderRecord) {
    return navigator.open('/order/packageRating', order)
  }

  protected seeMaterials(order: OrderRecord) {
    const { product_type: type, order_id: orderId } = order
    return navigator.open('/VisaUserMaterialPage', { type, orderId, orderInfo: order })
  }

  protected addMaterials(order: OrderRecord) {
    return this.seeMaterials(order)
  }

  protected parcel({ product_info }: OrderRecord) {
    return navigator.sheet(ParcelSheet, { parcel: product_info?.delivery })
  }

  protected async receive({ id }: OrderRecord) {
    if ((await ask({ title: '收货提示', content: '是否确认收货？', confirm: '确认收货' })) !== 'confirm') return
    if (await succeeds(MainService.goodsOrderConfirm({ id }), '收货失败')) await this.screen.changed('received')
  }

  private isGoods(order: OrderRecord): boolean {
    return (this.type ?? order.product_type) === ProductType.goods
  }

  private payAgain(order: OrderRecord, request: Payment['request']) {
    const type = this.type ?? order.product_type
    return payOrder({ from: this.screen.entry, type, request, closesSheetAtOnce: true, failure: '获取支付信息失败' })
  }

  /** Opens the refund form, and then reads the order again: it may have changed while the form was open. */
  private async openRefund(order: OrderRecord, isModify: boolean) {
    await navigator.open(this.isGoods(order) ? '/GoodsOrderRefund' : '/OrderRefund', { order, isModify })
    void this.screen.source.refetch()
  }
}
