import { succeeds } from '@/app/feedback/succeeds'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { action } from '@/app/state/action'
import type { RemoteData } from '@/app/state/RemoteData'
import { refusalNow } from '@/app/state/refusalNow'
import { saveToggle, toggleIn } from '@/app/state/saveToggle'
import { requireLogin } from '@/app/user/requireLogin'
import { ask } from '@/navigation/ask'
import { navigator } from '@/navigation/Navigator'
import { Reactive } from '@/navigation/Reactive'
import type { Reactions } from '@/service/api/note'
import * as MainService from '@/service/MainService'
import { until } from '@/util/async/wait'
import { shareContent } from '../share/shareContent'
import type { ContentKind, ToggleRequest } from './contentKinds'

/** The note or guide that a page shows. */
export interface Shown<Content> {
  /** Undefined until loaded. */
  content(): Content | undefined
  /** The list or record with the note or guide in it. */
  readonly source: RemoteData
  /** Called when the user has liked it or added it to the favourites, or has taken that back. */
  onTurned?(): void
  onDeleted?(): void
}

/** Likes a note or a guide, adds it to the favourites, shares it and deletes it. */
export class ContentActions<Content extends Reactions & { id: number }> extends Reactive {
  /** How often the user has liked something by double tap: each time the animation plays. */
  bursts = 0

  constructor(
    private readonly kind: ContentKind<Content>,
    private readonly shown: Shown<Content>,
  ) {
    super()
  }

  readonly like = action(() => this.press(this.kind.like, 'is_star', 'star_num'))
  readonly favourite = action(() => this.press(this.kind.favourite, 'is_favorite', 'favorite_num'))

  /** Unlike the heart's button, a double tap never takes a like back, and never opens the login. */
  readonly likeByDoubleTap = action(async () => {
    if (!MainService.isLogin()) return ToastUtil.showToast('请先登录')
    await until(() => !this.like.isRunning)
    const { source } = this.shown
    const refusal = await refusalNow(source, () => (this.shown.content()?.is_star ? '你已点赞过了' : undefined))
    if (refusal) return ToastUtil.showToast(refusal)
    if (await this.like()) this.bursts++
  })

  share(): void {
    const content = this.shown.content()
    if (!content) return
    if (this.kind.sharingNeedsLogin && !requireLogin()) return
    const onDelete = (closeSheet: () => void) => void this.remove(content.id, closeSheet)
    void shareContent(
      { ...this.kind.poster(content), id: content.id },
      this.kind.mayDelete?.(content) ? { onDelete } : {},
    )
  }

  private readonly remove = action(async (id: number, closeSheet: () => void) => {
    if ((await ask({ title: '提示', content: '确定要删除吗？' })) !== 'confirm') return
    const request = MainService.deleteMainStrategy({ id })
    if (!(await succeeds(request, '删除失败', { success: '删除成功', hidesReason: true }))) return
    closeSheet()
    this.shown.onDeleted?.()
  })

  /** Sets or clears a reaction. Returns whether that has worked. */
  private async press(request: ToggleRequest, key: keyof Reactions, count: keyof Reactions): Promise<boolean> {
    const content = this.shown.content()
    if (!content) return false
    if (!MainService.isLogin()) {
      this.askToLogIn()
      return false
    }
    const toggle = toggleIn<Reactions>(this.shown.content, key, count)
    const failure = this.kind.isQuiet ? undefined : '操作失败'
    const isSaved = await saveToggle(this.shown.source, toggle, (is_on) => request({ id: content.id, is_on }), failure)
    if (isSaved) this.shown.onTurned?.()
    return isSaved
  }

  private askToLogIn(): void {
    if (!this.kind.isQuiet) ToastUtil.showToast('请先登录')
    void navigator.open('/login')
  }
}
