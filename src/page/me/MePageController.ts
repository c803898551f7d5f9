import { ToastUtil } from '@/app/feedback/ToastUtil'
import { translate } from '@/app/feedback/translation'
import { action } from '@/app/state/action'
import { renewInView } from '@/app/state/Loader'
import { Application } from '@/app/user/Application'
import { requireLogin } from '@/app/user/requireLogin'
import { userAvatarCache } from '@/app/user/userAvatarCache'
import { Controller } from '@/navigation/controller'
import { navigator } from '@/navigation/Navigator'
import * as MainService from '@/service/MainService'

/** Offset at which the app bar is white. */
const WHITE_AT = 100

/** Keeps the data of the logged-in user fresh, which `Application` holds for all pages. */
export class MePageController extends Controller {
  appBarOpacity = 0
  private failed = { profile: false, points: false }

  override onInit() {
    renewInView(this.bindData)
  }

  /** What failed to load and isn't there from before either, in words. */
  get missing(): string | undefined {
    if (!Application.token) return undefined
    if (this.failed.profile && !Application.userInfo.user_id) return '个人信息'
    return this.failed.points && !Application.knowsPoints ? '积分' : undefined
  }

  /** Returns whether all of it arrived. */
  async bindData(): Promise<boolean> {
    this.failed = { profile: false, points: false }
    if (!MainService.isLogin()) return true
    await Promise.all([this.bindUser(), Application.query10s(), this.bindPoints()])
    return !this.failed.profile && !this.failed.points
  }

  /** The page opens only for a known user, so the profile is loaded first where it is missing. */
  readonly openOwnPage = action(async () => {
    if (!requireLogin()) return
    const { userInfo } = Application
    const hasLoaded = userInfo.user_id !== undefined || (await Application.bindLoginInfo())
    if (!hasLoaded && MainService.isLogin()) ToastUtil.showToast(translate('httpError'))
    if (userInfo.user_id && this.entry.isOnTop) void navigator.open('/me/my_main_page', userInfo.user_id)
  })

  scrolled(offset: number) {
    // Drawn past its top, the page leaves the bar as it is.
    if (offset >= 0) this.appBarOpacity = Math.min(1, offset / WHITE_AT)
  }

  private async bindPoints() {
    this.failed.points = !(await Application.getSignConfig())
  }

  private async bindUser() {
    this.failed.profile = !(await Application.bindLoginInfo())
    await userAvatarCache(Application.userInfo.avatar ?? '')
  }
}
