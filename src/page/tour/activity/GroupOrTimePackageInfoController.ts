import { ToastUtil } from '@/app/feedback/ToastUtil'
import { recordInterests } from '@/app/history/recordInterests'
import { toOrderList } from '@/app/jump/toOrderList'
import { action } from '@/app/state/action'
import { Loader } from '@/app/state/Loader'
import { requireLogin } from '@/app/user/requireLogin'
import type { Line } from '@/booking/choice/LineChoice'
import { Groups } from '@/booking/promotion/group/Groups'
import { showGroup } from '@/booking/promotion/group/showGroup'
import { SaleClock } from '@/booking/promotion/SaleClock'
import { type ButtonFace, goodsOf } from '@/booking/promotion/sale'
import { labelOfActivity } from '@/component/promotion/promotion'
import { navigator } from '@/navigation/Navigator'
import type { Activity } from '@/service/api/product/promotion'
import type { PackageInfo } from '@/service/api/product/tour'
import { appLog, LogAction } from '@/service/LogService'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'
import { CardKind, ShareType } from '@/service/model/kinds'
import type { ShowType } from '@/ui/EmptyView.vue'
import { recordIn } from '@/util/list'
import { NOT_QUOTED } from '@/util/money'
import { PromotedTourController } from '../promotion/PromotedTourController'
import ActivityOptionSheet from './ActivityOptionSheet.vue'
import { type ActivityState, buttonFace, buttonOutcome, hasNoneLeft, isGroupBuy, ownEndOf, SOLD_OUT } from './rules'

/** A tour in a group buy or a flash sale. Which of the two, the record says: a chat's card doesn't know. */
export class GroupOrTimePackageInfoController extends PromotedTourController<'/home/new_package/group_or_time_package/group_or_time_package_info'> {
  showType: ShowType = 'loading'
  /** Counts the taps that found no day chosen: the page then scrolls to the choice. */
  missedDays = 0

  private readonly offerId = this.entry.argument.id
  private readonly record = new Loader(() => MainService.groupOrTimeActivityDetail({ offer_id: this.offerId }), {
    isLive: true,
  })
  private readonly tour = new Loader(() => MainService.packageInfo({ pid: this.packageId }))

  readonly clock = new SaleClock(() => this.offer)
  /** That of the main button. */
  private readonly ownClock = new SaleClock(() => this.offer && { ...this.offer, end_time: ownEndOf(this.offer) })

  readonly groups = new Groups({
    manner: 'tour',
    clock: this.clock,
    detail: () => (this.isGroupBuy ? recordIn(this.record.data) : undefined),
    reload: () => this.bindActivityData(),
    order: () => void this.bookNow(),
  })

  private readonly bookNow = action(async () => {
    const { choice, takesChildren, mayBook } = this
    if (await navigator.sheet(ActivityOptionSheet, { choice, takesChildren, mayBook })) this.openForm()
  })

  get offer(): Activity | undefined {
    return recordIn(this.record.data)?.activity
  }

  get packageId(): number {
    return this.offer?.package_id ?? 0
  }

  get packageInfo(): PackageInfo | undefined {
    return recordIn(this.tour.data)
  }

  get isGroupBuy(): boolean {
    return isGroupBuy(this.offer)
  }

  get tags(): string[] {
    return [labelOfActivity(this.offer?.activity_type)]
  }

  get goods(): Record<string, unknown> {
    return goodsOf(this.offer, CardKind.activityTour)
  }

  get buttonFace(): ButtonFace {
    return buttonFace(this.state)
  }

  private get state(): ActivityState {
    return { ...this.offer, phase: this.ownClock.phase }
  }

  bindData(): Promise<void> {
    this.showType = 'loading'
    return this.bindActivityData()
  }

  /** Loads everything, in place of what is shown. The chosen day goes. */
  async bindActivityData(): Promise<void> {
    if (!(await this.bindActivity())) return
    if (!this.offer) {
      this.showType = 'error'
      return
    }
    // A page that is being opened makes do with the activity, and doesn't wait for the tour's own record.
    const isOpening = this.showType === 'loading'
    if (isOpening) this.showType = 'success'
    void this.choice.bindLineData()
    void this.hotList.refresh()
    await this.bindPackageInfo(isOpening)
  }

  tapMainButton(): void {
    if (!requireLogin()) return
    void appLog(LogAction.bookingStarted, this.packageId)
    const outcome = buttonOutcome(this.state)
    if (typeof outcome === 'object') ToastUtil.showToast(outcome.toast)
    else if (outcome === 'showOrders') toOrderList(this.entry)
    else if (outcome === 'showGroup') showGroup(this.groups)
    else if (outcome === 'join') void this.groups.joinAny()
    else if (this.isGroupBuy) void this.bookNow()
    else if (this.mayBook()) this.openForm()
  }

  toShare(): void {
    this.share(
      { type: ShareType.activityTour, tags: this.tags, lowPrice: this.offer?.price ?? NOT_QUOTED },
      this.packageId,
    )
  }

  protected requestDays({ id }: Line) {
    return MainService.groupOrTimeActivityLineInfo({ offer_id: this.offerId, line_id: id })
  }

  /** Returns whether the rest of a load should follow. */
  private async bindActivity(): Promise<boolean> {
    const answer = await this.record.refresh()
    if (answer?.code !== SUCCESS) return answer !== undefined
    if (this.offer) void appLog(LogAction.detailViewed, this.packageId)
    else this.closeAsUnlisted()
    return this.entry.isOpen
  }

  private async bindPackageInfo(canDoWithout: boolean): Promise<void> {
    const answer = await this.tour.refresh()
    if (!answer) return
    if (answer.code !== SUCCESS) this.showType = canDoWithout ? 'success' : 'error'
    else if (!this.packageInfo) this.closeAsUnlisted()
    else {
      recordInterests(this.packageInfo)
      this.showType = 'success'
    }
  }

  private mayBook(): boolean {
    const isSoldOut = hasNoneLeft(this.state)
    const refusal = isSoldOut ? SOLD_OUT : this.choice.complaint
    if (!isSoldOut && !this.choice.day) this.missedDays++
    if (refusal) ToastUtil.showToast(refusal)
    return !refusal
  }

  private openForm(): void {
    const { chosen, offer } = this
    if (!chosen || !offer) return
    void navigator.open('/GroupOrTimePackageReverse', { ...chosen, offer })
  }
}
