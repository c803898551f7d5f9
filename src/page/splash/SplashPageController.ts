import { AppInfo } from '@/app/AppInfo'
import { AppTime } from '@/app/AppTime'
import { Countdown } from '@/app/Countdown'
import { drawAdvert } from '@/app/drawAdvert'
import { RouteJump } from '@/app/RouteJump'
import { ToastUtil } from '@/app/ToastUtil'
import { translate } from '@/app/translation'
import type { Controller } from '@/navigation/controller'
import type { Entry } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'
import type { AdModel } from '@/service/api/app'
import { SUCCESS } from '@/service/BaseModel'
import * as LogService from '@/service/LogService'
import * as MainService from '@/service/MainService'
import { once } from '@/util/once'

const DEFAULT_SECONDS = 5
const LINK_OUTSIDE = 1

export class SplashPageController implements Controller {
  adImage = ''
  /** Seconds left and the word to skip; empty until an advert is shown. */
  countdownText = ''
  /** The text to consent to didn't arrive: the page offers to ask again, and nothing else. */
  isConsentMissing = false

  private ad: AdModel | null = null
  private end = 0
  private countdown: Countdown | null = null
  private readonly following = once()

  constructor(private readonly entry: Entry) {}

  onInit() {
    this.countdown = new Countdown({
      until: () => this.end,
      onTick: (left) => {
        this.countdownText = `${left} |   ${translate('skip')}`
      },
      onEnd: () => this.enter(),
    })
    if (AppInfo.isAgreePrivacy()) void this.bindSplashData()
    else void this.showPermissionDialog()
  }

  onClose() {
    this.countdown?.stop()
  }

  async showPermissionDialog() {
    this.isConsentMissing = false
    const answer = await MainService.agreementInfo({ tag: 'dialogContent' })
    if (answer.code !== SUCCESS) {
      ToastUtil.showToast('网络已断开，请检查网络')
      this.isConsentMissing = true
      return
    }
    const { default: ConsentDialog } = await import('./ConsentDialog.vue')
    const isAgreed = await navigator.dialog(ConsentDialog, { content: answer.data.content ?? '' }, { persistent: true })
    if (!isAgreed) return navigator.end()
    AppInfo.setAgreePrivacy()
    await AppInfo.init()
    await this.bindSplashData()
  }

  /** Shows one of the adverts for the start, or goes on at once when there is none to show. */
  async bindSplashData() {
    const drawn = await drawAdvert('appStart')
    if (!drawn) return this.enter()
    this.ad = drawn.advert
    this.adImage = drawn.picture
    this.timeDown(drawn.advert.showtime ?? DEFAULT_SECONDS)
  }

  followAd() {
    return this.following(async () => {
      if (!this.ad) return
      const { id, type, url } = this.ad
      const left = this.countdown?.left ?? 0
      if (type === LINK_OUTSIDE) this.countdown?.stop()
      void LogService.appLog(22, id ?? 0)
      await RouteJump.jump(type, url)
      if (type === LINK_OUTSIDE) this.timeDown(left)
    })
  }

  /** Goes on to the app. A page that the advert opened gives way too. */
  enter() {
    this.countdown?.stop()
    if (this.entry.isOpen) navigator.replaceTop('/main')
  }

  private timeDown(seconds: number) {
    this.end = AppTime.milliServerNow + seconds * 1000
    this.countdown?.start()
  }
}
