import { HOME, mainShell } from '@/app/jump/mainShell'
import { Loader } from '@/app/state/Loader'
import { requireLogin } from '@/app/user/requireLogin'
import { SaleClock } from '@/booking/promotion/SaleClock'
import { isForSpending, ownProgress, totalProgress } from '@/component/promotion/envelopeProgress'
import { NO_ID } from '@/component/share/content'
import { shareContent } from '@/component/share/shareContent'
import NoticeSheet from '@/component/text/NoticeSheet.vue'
import { Controller } from '@/navigation/controller'
import { navigator } from '@/navigation/Navigator'
import type { RedEnvelope } from '@/service/api/promotion'
import * as MainService from '@/service/MainService'
import { ShareType } from '@/service/model/kinds'
import { parseTime } from '@/util/time'

/** A time that can't be read counts as long past. So without a readable end, the promotion is over. */
const orLongAgo = (time: string | undefined) => (parseTime(time) ? time : '2000-01-01')

export class RedEnvelopeController extends Controller<'/home/marketingRedEnvelope'> {
  readonly envelope = new Loader(() => MainService.redInfo({ id: this.entry.argument }))
  readonly clock = new SaleClock(() => ({
    start_time: orLongAgo(this.info.start_time),
    end_time: orLongAgo(this.info.end_time),
  }))

  override onInit() {
    void this.envelope.load()
  }

  get info(): RedEnvelope {
    return this.envelope.data ?? {}
  }

  /**
   * Leads to where users earn their part of the money: to the home page if they must buy something, or else to inviting
   * friends.
   */
  takePart(): void {
    if (!requireLogin()) return
    if (isForSpending(this.info)) mainShell.toIndex(HOME)
    else void navigator.open('/main/share/ShareApp')
  }

  showRules(): void {
    void navigator.sheet(NoticeSheet, { title: '活动详情', html: this.info.details, button: '' })
  }

  toShare(): void {
    if (!requireLogin()) return
    const { id, type, name, image } = this.info
    const [own, total] = [ownProgress(this.info), totalProgress(this.info)]
    void shareContent({
      type: ShareType.redEnvelope,
      id: id ?? NO_ID,
      redEnvelopeType: type,
      title: name ?? '',
      cover: image ?? '',
      address: '',
      completeCount: total.done,
      target: total.goal,
      ownCount: own.done,
      threshold: own.goal,
    })
  }
}
