import { ToastUtil } from '@/app/feedback/ToastUtil'
import { Loader } from '@/app/state/Loader'
import { Reactive } from '@/navigation/Reactive'
import type { PayWay } from '@/service/api/order'
import * as MainService from '@/service/MainService'
import { type Payment, passesChecks, payWith } from './payOrder'

/** The ways to pay of a form that lists them on its page, with `PayWayList`. They load at once; the first is chosen. */
export class PayWayChoice extends Reactive {
  readonly ways = new Loader(() => MainService.payList())
  private chosenId: number | undefined

  constructor() {
    super()
    void this.ways.load()
  }

  get chosen(): PayWay | undefined {
    return this.ways.data?.find(({ id }) => id === this.chosenId) ?? this.ways.data?.[0]
  }

  choose({ id }: PayWay): void {
    this.chosenId = id
  }

  /** To be called instead of `payOrder`, and within the tap: otherwise the browser blocks the provider's tab. */
  async pay(payment: Payment) {
    if (!passesChecks(payment)) return
    if (this.chosen) return payWith(payment, this.chosen)
    ToastUtil.showToast('获取支付方式失败')
    void this.ways.load()
  }
}
