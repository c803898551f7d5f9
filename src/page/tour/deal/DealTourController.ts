import { ToastUtil } from '@/app/feedback/ToastUtil'
import { backToOrders } from '@/app/jump/backToOrders'
import { action } from '@/app/state/action'
import { Loader } from '@/app/state/Loader'
import { findViewerId } from '@/app/user/findViewerId'
import { requireLogin } from '@/app/user/requireLogin'
import { Groups } from '@/booking/promotion/group/Groups'
import { showGroup } from '@/booking/promotion/group/showGroup'
import { SaleClock } from '@/booking/promotion/SaleClock'
import { type ButtonFace, outcomeNow, refusalIn } from '@/booking/promotion/sale'
import { labelOfDeal } from '@/component/promotion/promotion'
import { Controller } from '@/navigation/controller'
import { navigator } from '@/navigation/Navigator'
import type { Deal } from '@/service/api/promotion'
import { LogAction } from '@/service/LogService'
import * as MainService from '@/service/MainService'
import { ShareType } from '@/service/model/kinds'
import { SUCCESS } from '@/service/model/ServiceAnswer'
import type { ShowType } from '@/ui/EmptyView.vue'
import { recordIn } from '@/util/list'
import { fromOffer } from '../promotion/fromOffer'
import { TourProduct } from '../TourProduct'
import DealOptionSheet from './DealOptionSheet.vue'
import { buttonFace, buttonOutcome, type DealState, isGroupBuy, ownEndOf } from './mainButton'

/**
 * The page of a tour in a group buy or a flash sale. The record tells which of the two it is: a card in a chat that
 * opens the page doesn't know.
 */
export class DealTourController extends Controller<'/home/new_package/group_or_time_package/group_or_time_package_info'> {
  private readonly offerId = this.entry.argument.id
  private readonly record = new Loader(() => MainService.groupOrTimeActivityDetail({ offer_id: this.offerId }))
  private readonly tourRecord = new Loader(() => MainService.packageInfo({ pid: this.tour.id }))

  readonly tour: TourProduct = new TourProduct(this.entry, {
    ...fromOffer(() => this.offer),
    shareType: ShareType.dealTour,
    record: this.tourRecord,
    id: () => this.offer?.package_id ?? 0,
    info: () => recordIn(this.tourRecord.data),
    tags: () => [labelOfDeal(this.offer?.activity_type)],
    days: ({ id }) => MainService.groupOrTimeActivityLineInfo({ offer_id: this.offerId, line_id: id }),
  })

  readonly clock = new SaleClock(() => this.offer)
  /**
   * The clock of the main button. It runs longer for the members of a full group, who can still order after the group
   * buy has ended.
   */
  private readonly ownClock = new SaleClock(() => this.offer && { ...this.offer, end_time: ownEndOf(this.offer) })

  readonly groups = new Groups({
    product: 'tour',
    clock: this.clock,
    record: this.record,
    detail: () => (this.isGroupBuy ? recordIn(this.record.data) : undefined),
    reload: () => this.loadOffer(),
    order: () => this.book(),
  })

  private readonly bookNow = action(async () => {
    const { choice, takesChildren } = this.tour
    if (await navigator.sheet(DealOptionSheet, { choice, takesChildren })) this.openForm()
  })

  get offer(): Deal | undefined {
    return recordIn(this.record.data)?.activity
  }

  /** The page appears with the promotion's record, and doesn't wait for the tour's own. */
  get showType(): ShowType {
    if (this.offer) return 'success'
    return this.record.hasFailed ? 'error' : 'loading'
  }

  get isGroupBuy(): boolean {
    return isGroupBuy(this.offer)
  }

  get buttonFace(): ButtonFace {
    return buttonFace(this.state)
  }

  private get state(): DealState {
    return { ...this.offer, phase: this.ownClock.phase }
  }

  override onInit() {
    // The groups mark the user among their members, for which their id is needed.
    void findViewerId()
    void this.load()
  }

  /** Loads the page when it opens, and for the retry button. */
  load(): Promise<void> {
    return this.loadOffer({ isOpening: true })
  }

  /** Loads everything again. Afterwards no day is chosen. */
  async loadOffer({ isOpening = false } = {}): Promise<void> {
    const answer = await this.record.load({ clear: isOpening })
    const hasArrived = answer?.code === SUCCESS
    if (hasArrived && !this.offer) this.tour.closeAsUnlisted()
    if (!answer || !this.offer) return
    if (hasArrived) this.tour.log(LogAction.detailViewed)
    void this.tour.choice.loadLines()
    void this.tour.hotList.load()
    await this.tour.load()
  }

  readonly tapMainButton = action(async () => {
    if (!requireLogin()) return
    this.tour.log(LogAction.bookingStarted)
    const outcome = await outcomeNow(this.record, () => buttonOutcome(this.state))
    const refusal = refusalIn(outcome)
    if (refusal) ToastUtil.showToast(refusal)
    else if (outcome === 'showOrders') backToOrders(this.entry)
    else if (outcome === 'showGroup') showGroup(this.groups)
    else if (outcome === 'join') void this.groups.joinAny()
    else if (outcome === 'book') this.book()
  })

  private book(): void {
    if (this.record.isGone || this.tourRecord.isGone) this.tour.closeAsUnlisted()
    else if (this.isGroupBuy) void this.bookNow()
    else if (this.tour.choice.mayBook()) this.openForm()
  }

  private openForm(): void {
    const { offer } = this
    const { chosen } = this.tour
    if (chosen && offer) void navigator.open('/GroupOrTimePackageReverse', { ...chosen, offer })
  }
}
