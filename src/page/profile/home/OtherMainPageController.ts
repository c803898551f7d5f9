import { ToastUtil } from '@/app/feedback/ToastUtil'
import { action } from '@/app/state/action'
import { turnMark } from '@/app/state/turnMark'
import { isOpen } from '@/app/user/privacy'
import { navigator } from '@/navigation/Navigator'
import { Audience, type FollowList } from '@/service/api/profile'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'
import CoverPreview from './CoverPreview.vue'
import { type Cards, PersonalPageController, TABS, type Tab } from './PersonalPageController'

const LISTS = {
  fans: { page: '/me/main/other/fans', refusal: '由于用户隐私设置，暂时无法查看用户粉丝列表' },
  follow: { page: '/me/main/other/focus', refusal: '由于用户隐私设置，暂时无法查看用户关注列表' },
} as const

export class OtherMainPageController extends PersonalPageController {
  /** The same request follows and unfollows. */
  readonly toFocus = action(async () => {
    const answer = await turnMark(
      () => this.isFollow,
      () => MainService.userMainFocus({ id: this.userId }),
    )
    const user = this.user.data
    const follows = !this.isFollow
    if (answer?.code !== SUCCESS || !user) return
    user.is_follow = Number(follows)
    user.fans_num = (user.fans_num ?? 0) + (follows ? 1 : -1)
    ToastUtil.showToast(follows ? '关注成功' : '取消关注')
    // A tab that opens now has no number yet, and a record on its way may tell the old state.
    if (this.user.isLoading || TABS.some(({ privacy }) => user[privacy] === Audience.related)) void this.loadUser()
  })

  get isFollow(): boolean {
    return Boolean(this.user.data?.is_follow)
  }

  openPeople(list: FollowList) {
    const { page, refusal } = LISTS[list]
    if (this.user.data?.is_open_fans === Audience.everyone) void navigator.open(page, this.userId)
    else ToastUtil.showToast(refusal, 'center')
  }

  writeLetter() {
    const user = this.user.data
    if (user) void navigator.open('/PrivateLetterPage', { otherUserInfo: user, canSend: isOpen(user, 'who_status') })
  }

  coverPreview() {
    void navigator.dialog(CoverPreview, { cover: this.user.data?.background_img }, { dismissible: false })
  }

  protected countOf({ count, privacy }: Tab): number | undefined {
    const user = this.user.data
    return user && !isOpen(user, privacy) ? undefined : (user?.[count] ?? 0)
  }

  protected loadCards(page: number): Cards {
    return this.tab === 'favorite' ? this.loadFavourites(page, this.userId) : this.loadPosts(this.tab, page)
  }
}
