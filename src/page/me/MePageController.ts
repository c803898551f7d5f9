import { Application } from '@/app/Application'
import { eventBus } from '@/app/eventBus'
import { ToastUtil } from '@/app/ToastUtil'
import { translate } from '@/app/translation'
import { userAvatarCache } from '@/app/userAvatarCache'
import type { Controller } from '@/navigation/controller'
import type { Entry } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'
import * as MainService from '@/service/MainService'
import { once } from '@/util/once'

/** After so much scrolling the app bar is white. */
const FADE = 100

/** Keeps the data of the logged-in user fresh, which `Application` holds for all pages. */
export class MePageController implements Controller {
  appBarOpacity = 0
  private readonly openingOwnPage = once()
  private stopListening = () => {}

  constructor(private readonly entry: Entry) {}

  onInit() {
    this.stopListening = eventBus.on('UserDataRefresh', () => void this.bindData())
    void this.bindData()
  }

  onClose() {
    this.stopListening()
  }

  async bindData() {
    if (!MainService.isLogin()) return
    await Promise.all([this.bindUser(), Application.query10s(), Application.getSignConfig()])
  }

  /** The wallet page can change the balance. */
  async openWallet() {
    await navigator.open('/me/wallet')
    await this.bindData()
  }

  /** The pages of the points can earn and spend some. */
  async openPoints(name: string) {
    await navigator.open(name)
    if (MainService.isLogin()) await Application.getSignConfig()
  }

  /** The page opens only for a known user, so the profile is loaded first where it is missing. */
  openOwnPage() {
    return this.openingOwnPage(async () => {
      if (!MainService.isLogin()) return void navigator.open('/login')
      const { userInfo } = Application
      const hasLoaded = userInfo.user_id !== undefined || (await Application.bindLoginInfo())
      if (!hasLoaded && MainService.isLogin()) ToastUtil.showToast(translate('httpError'))
      if (userInfo.user_id && this.entry.isOnTop) void navigator.open('/me/my_main_page', userInfo.user_id)
    })
  }

  scrolled(offset: number) {
    // Drawn past its top, the page leaves the bar as it is.
    if (offset >= 0) this.appBarOpacity = Math.min(1, offset / FADE)
  }

  private async bindUser() {
    await Application.bindLoginInfo()
    await userAvatarCache(Application.userInfo.avatar ?? '')
  }
}
