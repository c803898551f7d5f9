import { AppInfo } from '@/app/AppInfo'
import { AppTime } from '@/app/AppTime'
import { action } from '@/app/action'
import { Countdown } from '@/app/Countdown'
import { type DrawnAdvert, drawAdvert } from '@/app/drawAdvert'
import { RouteJump } from '@/app/RouteJump'
import { ToastUtil } from '@/app/ToastUtil'
import { translate } from '@/app/translation'
import { Controller } from '@/navigation/controller'
import { navigator } from '@/navigation/Navigator'
import type { AdModel } from '@/service/api/app'
import { SUCCESS } from '@/service/BaseModel'
import * as LogService from '@/service/LogService'
import * as MainService from '@/service/MainService'
import { chosenServer } from '@/service/server'

const DEFAULT_SECONDS = 5
const LINK_OUTSIDE = 1
/** Nobody is kept waiting for an advert longer than so many milliseconds. */
const PATIENCE = 5000

export class SplashPageController extends Controller<'/splash'> {
  adImage = ''
  /** Seconds left and the word to skip; empty until an advert is shown. */
  countdownText = ''
  /** The text to consent to didn't arrive: the page offers to ask again, and nothing else. */
  isConsentMissing = false

  private ad: AdModel | null = null
  private end = 0
  private readonly countdown = new Countdown({
    until: () => this.end,
    onTick: (left) => {
      this.countdownText = `${left} |   ${translate('skip')}`
    },
    onEnd: () => this.enter(),
  })

  override onInit() {
    if (AppInfo.isAgreePrivacy()) void this.bindSplashData()
    else void this.showPermissionDialog()
  }

  async showPermissionDialog() {
    this.isConsentMissing = false
    const [answer, dialog] = await Promise.all([
      MainService.agreementInfo({ tag: 'dialogContent' }),
      import('./ConsentDialog.vue').catch(() => undefined),
    ])
    if (!this.entry.isOpen) return
    if (answer.code !== SUCCESS || !dialog) {
      ToastUtil.showToast('网络已断开，请检查网络')
      this.isConsentMissing = true
      return
    }
    const content = answer.data?.content ?? ''
    const isAgreed = await navigator.dialog(dialog.default, { content }, { persistent: true })
    if (!isAgreed) return navigator.end()
    AppInfo.setAgreePrivacy()
    await this.bindSplashData(AppInfo.init().then(() => drawAdvert('appStart')))
  }

  /** Shows one of the adverts for the start, or goes on at once when there is none to show. */
  async bindSplashData(advert = drawAdvert('appStart')) {
    const drawn = await inTime(advert)
    if (!drawn || !this.entry.isOpen) return this.enter()
    this.ad = drawn.advert
    this.adImage = drawn.picture
    const { showtime } = drawn.advert
    this.timeDown(Number.isInteger(showtime) ? Number(showtime) : DEFAULT_SECONDS)
  }

  readonly followAd = action(async () => {
    if (!this.ad) return
    const { id, type, url } = this.ad
    const left = this.countdown.left
    if (type === LINK_OUTSIDE) this.countdown.stop()
    void LogService.appLog(LogService.LogAction.advertTapped, id)
    await RouteJump.jump(type, url)
    if (type === LINK_OUTSIDE) this.timeDown(left)
  })

  /** Goes on to the app. A page that the advert opened gives way too. */
  enter() {
    this.countdown.stop()
    if (this.entry.isOpen) navigator.replaceTop('/main')
  }

  private timeDown(seconds: number) {
    this.end = AppTime.milliServerNow + seconds * 1000
    this.countdown.start()
  }
}

/** Requests have no time limit of their own. The wait begins when there is a server: without one the app has nothing to show. */
async function inTime(advert: Promise<DrawnAdvert | undefined>): Promise<DrawnAdvert | undefined> {
  await chosenServer()
  return Promise.race([advert, new Promise<undefined>((resolve) => setTimeout(resolve, PATIENCE))])
}
