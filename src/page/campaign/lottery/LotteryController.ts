import { watch } from 'vue'
import { succeeds } from '@/app/feedback/succeeds'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { fetchPicture } from '@/app/file/fetchPicture'
import { Loader } from '@/app/state/Loader'
import { Pager } from '@/app/state/Pager'
import { refusalNow } from '@/app/state/refusalNow'
import { requireLogin } from '@/app/user/requireLogin'
import { SaleClock } from '@/booking/promotion/SaleClock'
import { Wheel } from '@/component/lottery/Wheel'
import ShareAppSheet from '@/component/share/ShareAppSheet.vue'
import { Controller } from '@/navigation/controller'
import { navigator } from '@/navigation/Navigator'
import type { Lottery, LotteryCoupon, Prize } from '@/service/api/campaign'
import * as MainService from '@/service/MainService'
import { NO_ANSWER, type ServiceAnswer, SUCCESS } from '@/service/model/ServiceAnswer'
import { pause, within } from '@/util/async/wait'
import { AppColor } from '@/util/color'
import ClosedDialog from './dialog/ClosedDialog.vue'
import PrizeDialog from './dialog/PrizeDialog.vue'
import { CLOSED, timeText } from './lotteryTexts'

/** After this many answers without a prize, the draw is given up. */
const POLLS = 10
const POLL_INTERVAL_MS = 1000
/** The page waits this long for its pictures. On a slow connection it then appears without them. */
const PICTURE_TIMEOUT_MS = 5000

export class LotteryController extends Controller<'/home/activity'> {
  private readonly campaignId = this.entry.argument ?? 0

  readonly campaign = new Loader(() => this.loadCampaign())
  readonly products = new Pager((page) =>
    MainService.activityPackageList({
      special_id: this.campaignId,
      paging_id: this.campaign.data?.pagings?.[this.tabIndex]?.id ?? 0,
      page,
    }),
  )
  readonly wheel = new Wheel({ turnsPerSecond: 6, easing: 'ease', scatters: true })
  private readonly clock = new SaleClock(() => ({
    start_time: this.campaign.data?.activity_start_time,
    end_time: this.campaign.data?.activity_end_time,
  }))

  tabIndex = 0
  drawsLeft = 0
  /** Whether a dialog must still say that the campaign isn't running. It does so once after each loading. */
  private owesNotice = false

  override onInit() {
    watch([() => this.campaign.data, () => this.clock.phase], ([campaign], [before]) => {
      // If the record is the same as before, it is the phase that has changed: the campaign has just begun or ended.
      if (campaign && campaign === before) void this.load()
    })
    watch(
      () => this.owesNotice && this.entry.isOnTop,
      (isDue) => isDue && this.showClosedDialog(),
    )
    void this.load()
  }

  get pictures() {
    return this.campaign.data?.background ?? {}
  }

  get fontColour(): string {
    return AppColor.hex(this.campaign.data?.font_colour) ?? 'var(--color-urgent)'
  }

  get backgroundColour(): string {
    return AppColor.hex(this.campaign.data?.background_colour) ?? 'var(--color-accent)'
  }

  get timeText(): string {
    return timeText(this.clock)
  }

  async load(): Promise<void> {
    const answer = await this.campaign.load({ clear: true })
    if (answer?.code !== SUCCESS) return
    const { pagings } = answer.data
    this.owesNotice = this.clock.phase !== 'running'
    if (pagings?.length) this.chooseTab(this.tabIndex < pagings.length ? this.tabIndex : 0)
  }

  chooseTab(index: number): void {
    this.tabIndex = index
    void this.products.load({ clear: true })
  }

  async draw(): Promise<void> {
    if (!requireLogin()) return
    const hasDraws = () => this.wheel.isTurning || this.drawsLeft > 0
    const refusal = await refusalNow(this.campaign, () => this.closedNow() ?? (hasDraws() ? undefined : '无抽奖次数了'))
    if (this.wheel.isTurning) return ToastUtil.showToast('等一下再试')
    if (refusal) return ToastUtil.showToast(refusal)
    const prizes = this.campaign.data?.prize ?? []
    this.wheel.spin()
    const started = await MainService.lotteryProgram({ special_id: this.campaignId })
    if (started.code !== SUCCESS || !started.data) return this.giveUpDraw(started.message || '抽奖失败')
    this.drawsLeft = started.data.number ?? 0
    const prize = await this.pollPrize(started.data.identification, prizes)
    if (!prize) return this.giveUpDraw('请求失败')
    await this.wheel.stopAt(prizes.indexOf(prize))
    if (this.entry.isOpen) void navigator.dialog(PrizeDialog, { prize, colour: this.fontColour })
  }

  async claim(coupon: LotteryCoupon): Promise<void> {
    if (!requireLogin()) return
    const refusal = await refusalNow(this.campaign, () => this.closedNow())
    if (refusal) return ToastUtil.showToast(refusal)
    const { id = 0, details_id = 0 } = coupon
    const request = MainService.couponActivityReceive({ id, special_subject_details_id: details_id })
    coupon.receive = await succeeds(request, '领取失败', { success: '领取成功' })
  }

  share(): void {
    void navigator.sheet(ShareAppSheet, { onShareSuccess: this.takeShareReward })
  }

  showRecords(): void {
    if (requireLogin()) void navigator.open('/GiftHistory')
  }

  showRules(): void {
    void navigator.open('/ActivityRule', this.campaign.data?.activity_rules ?? '')
  }

  private async loadCampaign(): Promise<ServiceAnswer<Lottery>> {
    const answer = await MainService.activityInfo({ id: this.campaignId })
    if (answer.code !== SUCCESS) return answer
    const { data } = answer
    if (!data || Array.isArray(data)) return { ...answer, code: NO_ANSWER }
    const { special_back, turntable } = data.background ?? {}
    await within(PICTURE_TIMEOUT_MS, Promise.all([special_back, turntable].map(fetchPicture)))
    this.drawsLeft = Math.trunc(Number(data.number)) || 0
    return { ...answer, data }
  }

  private showClosedDialog(): void {
    this.owesNotice = false
    const { phase } = this.clock
    if (phase !== 'running') void navigator.dialog(ClosedDialog, { phase, colour: this.fontColour })
  }

  private closedNow(): string | undefined {
    const { phase } = this.clock
    return phase === 'running' ? undefined : CLOSED[phase].refusal
  }

  private async pollPrize(identification: number, prizes: Prize[]): Promise<Prize | undefined> {
    for (let answers = 0; answers < POLLS; ) {
      await pause(POLL_INTERVAL_MS)
      if (!this.entry.isOpen) break
      const answer = await MainService.lotteryResult({ special_id: this.campaignId, identification })
      // A lost connection doesn't count: it only delays the prize.
      if (answer.code !== NO_ANSWER) answers++
      const info = answer.code === SUCCESS ? answer.data?.info : undefined
      if (!info || Array.isArray(info)) continue
      const prize = prizes.find(({ details_id }) => (details_id ?? 0) === (info.id ?? 0))
      if (prize) return prize
    }
    return undefined
  }

  private giveUpDraw(why: string): void {
    this.wheel.reset()
    if (this.entry.isOpen) ToastUtil.showToast(why)
  }

  private async takeShareReward(): Promise<void> {
    const answer = await MainService.activityShare({ special_id: this.campaignId })
    if (answer.code === SUCCESS) this.drawsLeft = answer.data?.number ?? 0
  }
}
