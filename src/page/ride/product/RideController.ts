import { action } from '@/app/state/action'
import { saveToggle, toggleIn } from '@/app/state/saveToggle'
import { requireLogin } from '@/app/user/requireLogin'
import { shareContent } from '@/component/share/shareContent'
import { Controller } from '@/navigation/controller'
import { navigator } from '@/navigation/Navigator'
import { LogAction } from '@/service/LogService'
import { addMarkup, NOT_QUOTED } from '@/util/money'
import RideOptionSheet from '../choice/RideOptionSheet.vue'
import { kindAt } from '../kinds'
import { RideProduct } from './RideProduct'

/** The page of a ferry or transfer at its everyday price. */
export class RideController extends Controller<'/home/ship/info' | '/home/transfer/info'> {
  readonly kind = kindAt(this.entry.name)
  readonly product = new RideProduct(this.kind, this.entry, () => this.entry.argument)
  /** Whether a ranking has opened this page. The product's ranking badges then lead back to it. */
  readonly fromRanking = this.entry.query.fromRank === '1'

  readonly toggleFavourite = action(async () => {
    if (!requireLogin()) return
    const { kind, product } = this
    const toggle = toggleIn(() => product.info, kind.favouriteKey)
    await saveToggle(product.record, toggle, (is_on) => kind.keepFavourite(product.id, is_on), '收藏失败')
  })

  readonly choose = action(async () => {
    const { kind } = this
    const product = this.product.infoToOrder()
    const choice = product && (await navigator.sheet(RideOptionSheet, { kind, product }))
    if (!product || !choice) return
    this.product.log(LogAction.bookingStarted)
    void navigator.open('/RideReserve', { ...choice, kind, product })
  })

  get isFavourite(): boolean {
    return this.product.info?.[this.kind.favouriteKey] === true
  }

  get price(): number | null {
    return addMarkup(this.product.info?.min_price, this.product.info?.markup)
  }

  override onInit() {
    void this.product.load()
  }

  toShare(): void {
    if (!requireLogin()) return
    const { dis_min_price, markup } = this.product.info ?? {}
    void shareContent(
      {
        type: this.kind.shareType,
        ...this.product.shared,
        lowPrice: this.price ?? NOT_QUOTED,
        // 0 means that there is no discount, so no markup is added to it.
        dis_min_price: Number(dis_min_price) ? (addMarkup(dis_min_price, markup) ?? NOT_QUOTED) : 0,
      },
      { onShareSuccess: () => this.product.log(LogAction.shared) },
    )
  }
}
