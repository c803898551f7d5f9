import { watch } from 'vue'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { action } from '@/app/state/action'
import { Loader } from '@/app/state/Loader'
import { refusalNow } from '@/app/state/refusalNow'
import { AppTime } from '@/app/time/AppTime'
import NoticeSheet from '@/component/text/NoticeSheet.vue'
import { Controller } from '@/navigation/controller'
import { navigator } from '@/navigation/Navigator'
import type { Advert } from '@/service/api/app'
import type { HolidayCampaign } from '@/service/api/campaign'
import type { Recommendation } from '@/service/api/home'
import * as MainService from '@/service/MainService'
import { type ServiceAnswer, SUCCESS } from '@/service/model/ServiceAnswer'
import { TextUtil } from '@/util/text'
import { runsAt } from './holidayRules'

interface Content {
  readonly campaign: HolidayCampaign
  readonly adverts: Advert[]
  readonly recommendations: Recommendation[]
  /**
   * Whether the campaign was running when it was loaded, by the phone's clock. If it ends later, the back end refuses.
   */
  readonly isActivityTime: boolean
}

const RECEIPTS = {
  closed: { label: '非活动时间', refusal: '不在活动时间范围内~' },
  received: { label: '已领取', refusal: '已经领取过了~' },
  open: { label: '一键领取', refusal: undefined },
}

export class HolidayController extends Controller<'/home/activity2'> {
  private readonly id = this.entry.argument ?? 1

  readonly content = new Loader(() => this.load())

  override onInit() {
    void this.content.load()
    watch(
      () => this.content.state === 'empty',
      (isUnpublished) => isUnpublished && this.leaveUnpublished(),
    )
  }

  get campaign(): HolidayCampaign {
    return this.content.data?.campaign ?? {}
  }

  /** What the button for the coupons says, and why a tap on it would be refused. */
  get receipt() {
    if (!this.content.data?.isActivityTime) return RECEIPTS.closed
    return this.campaign.receive ? RECEIPTS.received : RECEIPTS.open
  }

  readonly receiveCoupon = action(async () => {
    const refusal = await refusalNow(this.content, () => this.receipt.refusal)
    if (refusal) return ToastUtil.showToast(refusal)
    const answer = await MainService.receiveHolidayActivityCoupon({ id: this.id })
    if (answer.code !== SUCCESS) return ToastUtil.showToast(answer.message || '领取失败')
    ToastUtil.showToast(TextUtil.isEmptyWith(answer.message))
    this.campaign.receive = true
  })

  showRules(): void {
    void navigator.sheet(NoticeSheet, { title: '活动规则', html: this.campaign.rules, button: '确定', tall: true })
  }

  private async load(): Promise<ServiceAnswer<Content | null>> {
    const [detail, adverts, waterfall] = await Promise.all([
      MainService.getHolidayActivityDetail({ id: this.id }),
      MainService.getAdvertList({ position: 'specialHolidayActivities' }),
      MainService.holidayActivityRecommend({ id: this.id }),
    ])
    if (detail.code !== SUCCESS) return detail
    const campaign = detail.data
    if (!campaign || Array.isArray(campaign) || Object.keys(campaign).length === 0) return { ...detail, data: null }
    if (adverts.code !== SUCCESS) return adverts
    if (waterfall.code !== SUCCESS) return waterfall
    const data = {
      campaign,
      adverts: adverts.data ?? [],
      recommendations: waterfall.data?.result ?? [],
      isActivityTime: runsAt(AppTime.milliClientNow, campaign),
    }
    return { ...detail, data }
  }

  private leaveUnpublished(): void {
    if (this.entry.isOpen) ToastUtil.showToast('活动未上线~')
    this.entry.close()
  }
}
