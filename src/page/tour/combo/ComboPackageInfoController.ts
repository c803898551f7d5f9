import { ToastUtil } from '@/app/feedback/ToastUtil'
import { recordInterests } from '@/app/history/recordInterests'
import { action } from '@/app/state/action'
import { Loader } from '@/app/state/Loader'
import { requireLogin } from '@/app/user/requireLogin'
import type { Line } from '@/booking/choice/LineChoice'
import { hasTourDiscount } from '@/booking/promotion/comboPrice'
import { GiftChoice } from '@/booking/promotion/gift/GiftChoice'
import { type Phase, SaleClock } from '@/booking/promotion/SaleClock'
import { BOOK, type ButtonFace, ENDED, goodsOf, NOT_BEGUN } from '@/booking/promotion/sale'
import { comboLabels } from '@/component/promotion/promotion'
import { navigator } from '@/navigation/Navigator'
import { PRICE_DAYS } from '@/service/api/common'
import type { Combo } from '@/service/api/product/promotion'
import type { PackageInfo } from '@/service/api/product/tour'
import { appLog, LogAction } from '@/service/LogService'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'
import { CardKind, ShareType } from '@/service/model/kinds'
import type { ShowType } from '@/ui/EmptyView.vue'
import { recordIn } from '@/util/list'
import { NOT_QUOTED } from '@/util/money'
import { PromotedTourController } from '../promotion/PromotedTourController'
import ComboOptionSheet from './ComboOptionSheet.vue'

const BUTTONS: Record<Phase, ButtonFace & { refusal?: string }> = {
  coming: { label: BOOK, look: 'grey', refusal: NOT_BEGUN },
  running: { label: BOOK, look: 'buy' },
  over: { label: ENDED, look: 'grey', refusal: ENDED },
}

/** A tour in a combo offer. The page holds all that is chosen, so that it outlives the sheet. */
export class ComboPackageInfoController extends PromotedTourController<'/home/combo_package/combo_package_info'> {
  private readonly offerId = this.entry.argument.id
  private readonly record = new Loader(() => MainService.comboOfferDetails({ offer_id: this.offerId }))
  private offered: GiftChoice[] = []

  readonly clock = new SaleClock(() => this.offer)

  private readonly bookNow = action(async () => {
    for (const gift of this.giftList) void gift.load()
    const { choice, takesChildren, mayBook } = this
    const sheet = { choice, takesChildren, mayBook, gifts: () => this.giftList }
    if (!(await navigator.sheet(ComboOptionSheet, sheet, { dismissible: false }))) return
    const { chosen, offer } = this
    const gifts = this.giftList.flatMap(({ picked }) => picked ?? [])
    if (chosen && offer) void navigator.open('/ComboPackageReserve', { ...chosen, offer, gifts })
  })

  get offer(): Combo | undefined {
    return recordIn(this.record.data)?.activity
  }

  get packageInfo(): PackageInfo | undefined {
    return recordIn(recordIn(this.record.data)?.product_info)
  }

  get packageId(): number {
    return this.packageInfo?.id ?? 0
  }

  /** An unlisted offer goes on loading while its page closes. */
  get showType(): ShowType {
    if (this.offer && this.packageInfo) return 'success'
    return this.record.hasFailed ? 'error' : 'loading'
  }

  get giftList(): GiftChoice[] {
    return this.offered.filter(({ isRefused }) => !isRefused)
  }

  get tags(): string[] {
    const { index, discount } = this.offer && hasTourDiscount(this.offer) ? this.offer : {}
    return comboLabels({ index, discount, giveaway: this.giftList })
  }

  get goods(): Record<string, unknown> {
    return goodsOf(this.offer, CardKind.comboTour)
  }

  get buttonFace(): ButtonFace {
    return BUTTONS[this.clock.phase]
  }

  async bindData(): Promise<void> {
    void appLog(LogAction.detailViewed, this.offerId)
    if ((await this.record.refresh())?.code !== SUCCESS) return
    if (!this.offer || !this.packageInfo) return this.closeAsUnlisted()
    recordInterests(this.packageInfo)
    this.offered = (this.offer.giveaway ?? []).map((gift) => new GiftChoice(gift, PRICE_DAYS))
    await Promise.all([...this.offered.map((gift) => gift.load()), this.choice.bindLineData(), this.hotList.refresh()])
  }

  tapMainButton(): void {
    if (!requireLogin()) return
    const { refusal } = BUTTONS[this.clock.phase]
    if (refusal) ToastUtil.showToast(refusal)
    else {
      void appLog(LogAction.bookingStarted, this.offerId)
      void this.bookNow()
    }
  }

  toShare(): void {
    this.share({ type: ShareType.comboTour, tags: this.tags, lowPrice: this.offer?.price ?? NOT_QUOTED }, this.offerId)
  }

  protected requestDays({ id }: Line) {
    return MainService.comboOfferPrice({ offer_id: this.offerId, line_id: id })
  }

  private mayBook(): boolean {
    const open = this.giftList.find(({ picked }) => !picked)
    const refusal = this.choice.complaint ?? (open && `请选择${open.gift.name ?? ''}赠品的线路和日期`)
    if (refusal) ToastUtil.showToast(refusal)
    return !refusal
  }
}
