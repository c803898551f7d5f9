import { ToastUtil } from '@/app/feedback/ToastUtil'
import { recordInterests } from '@/app/history/recordInterests'
import { Loader } from '@/app/state/Loader'
import { requireLogin } from '@/app/user/requireLogin'
import type { Line } from '@/booking/choice/LineChoice'
import { toggleFavouritePackage } from '@/component/card/like/favouritePackage'
import { navigator } from '@/navigation/Navigator'
import type { PackageInfo } from '@/service/api/product/tour'
import { appLog, LogAction } from '@/service/LogService'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'
import { ShareType } from '@/service/model/kinds'
import type { ShowType } from '@/ui/EmptyView.vue'
import { recordIn } from '@/util/list'
import { addMarkup, NOT_QUOTED } from '@/util/money'
import { TourPageController } from './TourPageController'

/** A tour at its everyday price. */
export class PackageInfoPageController extends TourPageController<'/packageInfo'> {
  readonly packageId = this.entry.argument
  /** Opened by the rankings, to which its badges then go back. */
  readonly fromRanking = this.entry.parameters.fromRank === '1'

  private readonly record = new Loader(() => MainService.packageInfo({ pid: this.packageId }))

  override onInit() {
    void appLog(LogAction.detailViewed, this.packageId)
    void this.bindData()
  }

  get packageInfo(): PackageInfo | undefined {
    return recordIn(this.record.data)
  }

  /** An unlisted package goes on loading while its page closes. */
  get showType(): ShowType {
    if (this.packageInfo) return 'success'
    return this.record.hasFailed ? 'error' : 'loading'
  }

  get bannerList(): string[] {
    const { video, covers } = this.packageInfo ?? {}
    return [...(video ? [video] : []), ...(covers ?? [])]
  }

  get isFavorite(): boolean {
    return this.packageInfo?.is_favorite === true
  }

  /** The first load, and the retry of all that it didn't bring. */
  async bindData(): Promise<void> {
    const loading = this.bindPackageInfo()
    if (!this.choice.lines.data) void this.choice.bindLineData()
    if (!this.hotList.data) void this.hotList.refresh()
    await loading
    if (this.packageInfo) recordInterests(this.packageInfo)
  }

  async toggleFavorite(): Promise<void> {
    const now = await toggleFavouritePackage(this.packageId, () => this.isFavorite)
    if (now !== this.isFavorite) this.markFavorite({ id: this.packageId }, now)
  }

  toShare(): void {
    const { price_info, markup } = this.packageInfo ?? {}
    this.share({ type: ShareType.tour, lowPrice: addMarkup(price_info?.price, markup) ?? NOT_QUOTED }, this.packageId)
  }

  book(showChoice: () => void): void {
    const { chosen, choice } = this
    if (!chosen) showChoice()
    if (choice.complaint) ToastUtil.showToast(choice.complaint)
    else if (chosen && requireLogin()) {
      void appLog(LogAction.bookingStarted, this.packageId)
      void navigator.open('/NewReserve', chosen)
    }
  }

  protected requestLines() {
    return MainService.packageLineList({ pid: this.packageId })
  }

  protected requestDays({ id }: Line) {
    return MainService.packageDatePrice({ pid: this.packageId, line_id: id })
  }

  private async bindPackageInfo(): Promise<void> {
    const answer = await this.record.refresh()
    if (answer?.code === SUCCESS && !this.packageInfo) this.closeAsUnlisted()
  }
}
