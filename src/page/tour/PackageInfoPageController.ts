import { AppLog } from '@/app/AppLog'
import { eventBus } from '@/app/eventBus'
import { Loader } from '@/app/Loader'
import { recordInterests } from '@/app/recordInterests'
import { requireLogin } from '@/app/requireLogin'
import { ToastUtil } from '@/app/ToastUtil'
import { type Line, LineChoice } from '@/booking/choice/LineChoice'
import { toggleFavouritePackage } from '@/component/card/favouritePackage'
import type { ShowType } from '@/component/EmptyView.vue'
import { firstPicture } from '@/component/media/gallery'
import { shareContent } from '@/component/share/shareContent'
import { Controller } from '@/navigation/controller'
import { navigator } from '@/navigation/Navigator'
import type { LineInfo, PackageCard, PackageInfo } from '@/service/api/tour'
import { SUCCESS } from '@/service/BaseModel'
import { ShareType } from '@/service/kinds'
import { appLog, LogAction } from '@/service/LogService'
import * as MainService from '@/service/MainService'
import { addMarkup, NOT_QUOTED } from '@/util/money'

export class PackageInfoPageController extends Controller<'/packageInfo'> {
  readonly id = this.entry.argument
  /** Opened by the rankings, to which its badges then go back. */
  readonly fromRanking = this.entry.parameters.fromRank === '1'

  readonly choice = new LineChoice({
    lines: () => MainService.packageLineList({ pid: this.id }),
    days: (line) => MainService.packageDatePrice({ pid: this.id, line_id: line.id }),
    onLine: (line) => void this.bindLineInfo(line),
  })

  readonly hotList = new Loader(() => MainService.packageWithType({ page: 1, filter: AppLog.getFilter() }))

  private readonly record = new Loader(() => MainService.packageInfo({ pid: this.id }))
  private readonly details = new Loader(() =>
    MainService.packageLineInfo({ pid: this.id, line_id: this.choice.line?.id ?? 0 }),
  )
  /** Whose details are held: they stay on the screen until the next line's arrive. */
  private detailedLine: number | undefined

  override onInit() {
    void appLog(LogAction.detailViewed, this.id)
    void this.bindData()
    // Whether the tours are favourites depends on who is looking.
    eventBus.on('UserDataRefresh', () => {
      if (this.packageInfo) void this.bindPackageInfo()
      void this.hotList.refresh()
    })
  }

  get packageInfo(): PackageInfo | undefined {
    return Array.isArray(this.record.data) ? undefined : this.record.data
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

  /** A package without lines has nothing to tell. */
  get lineInfo(): LineInfo | undefined {
    return this.choice.lines.data?.length === 0 || this.details.state === 'empty' ? {} : this.details.data
  }

  get lineInfoState(): ShowType {
    return this.choice.line ? this.details.state : this.choice.lines.state
  }

  /** The first load, and the retry of all that it didn't bring. */
  async bindData(): Promise<void> {
    const loading = this.bindPackageInfo()
    if (!this.choice.lines.data) void this.choice.bindLineData()
    if (!this.hotList.data) void this.hotList.refresh()
    await loading
    if (this.packageInfo) recordInterests(this.packageInfo)
  }

  retryLineInfo(): Promise<void> {
    return this.choice.line ? this.bindLineInfo(this.choice.line) : this.choice.bindLineData()
  }

  async toggleFavorite(): Promise<void> {
    const before = this.isFavorite
    const now = await toggleFavouritePackage(this.id, before)
    if (now !== before) this.markFavorite(this, now)
  }

  /** The package can stand among its own recommendations. */
  markFavorite({ id }: Pick<PackageCard, 'id'>, isFavorite: boolean): void {
    for (const tour of [this.packageInfo, ...(this.hotList.data?.result ?? [])]) {
      if (tour?.id === id) tour.is_favorite = isFavorite
    }
  }

  toShare(): void {
    if (!requireLogin()) return
    const { id = -1, title = '', covers, area_name = '', hot = 0, price_info, markup } = this.packageInfo ?? {}
    void shareContent(
      {
        type: ShareType.tour,
        id,
        title,
        cover: firstPicture(covers),
        address: area_name,
        starRating: hot,
        dis_min_price: 0,
        lowPrice: addMarkup(price_info?.price, markup) ?? NOT_QUOTED,
      },
      { onShareSuccess: () => void appLog(LogAction.shared, this.id) },
    )
  }

  book(showChoice: () => void): void {
    const { line, day, price, isChild } = this.choice
    if (!this.packageInfo || !line || !day) {
      showChoice()
      ToastUtil.showToast('请先选择线路和日期')
    } else if (price === null) {
      ToastUtil.showToast('暂无报价，无法预定')
    } else if (requireLogin()) {
      void appLog(LogAction.bookingStarted, this.id)
      void navigator.open('/NewReserve', { packageInfo: this.packageInfo, lineData: line, dateData: day, isChild })
    }
  }

  private async bindPackageInfo(): Promise<void> {
    const answer = await this.record.refresh()
    if (answer?.code !== SUCCESS || this.packageInfo) return
    ToastUtil.showToast('该产品已下架')
    this.entry.close()
  }

  private async bindLineInfo({ id }: Line): Promise<void> {
    const answer = await this.details.refresh()
    if (answer?.code === SUCCESS) this.detailedLine = id
    else if (answer && this.detailedLine !== id) this.details.data = undefined
  }
}
