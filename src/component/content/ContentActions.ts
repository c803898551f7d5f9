import { ToastUtil } from '@/app/feedback/ToastUtil'
import { wordsFor } from '@/app/feedback/wordsFor'
import { action } from '@/app/state/action'
import { whenRenewed } from '@/app/state/Renewal'
import { turnMark } from '@/app/state/turnMark'
import { requireLogin } from '@/app/user/requireLogin'
import { ask } from '@/navigation/ask'
import { navigator } from '@/navigation/Navigator'
import { Reactive } from '@/navigation/Reactive'
import type { Reactions } from '@/service/api/note'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'
import { until } from '@/util/async/wait'
import { shareContent } from '../share/shareContent'
import type { ContentKind, Toggle } from './contentKinds'

/** The note or guide that a page shows. */
export interface Shown<Content> {
  /** Undefined until loaded. */
  content(): Content | undefined
  /** What reads it. */
  readonly loader: { readonly isLoading: boolean; readonly hasFailed: boolean; readonly data: unknown }
  reload(): Promise<unknown>
  onDeleted?(): void
}

/**
 * Likes, keeps, shares and deletes a note or a guide. One request both sets and clears a like, so nothing is sent while
 * the state on the screen may be an old one.
 */
export class ContentActions<Content extends Reactions & { id: number }> extends Reactive {
  /** Counts the likes by double tap: each plays the animation. */
  bursts = 0
  private celebrates = false
  /** The state on the screen isn't the viewer's current one. */
  private isOutdated = !MainService.isLogin()

  constructor(
    private readonly kind: ContentKind<Content>,
    private readonly shown: Shown<Content>,
  ) {
    super()
  }

  readonly like = action(() => this.press(this.kind.star))
  readonly keep = action(() => this.press(this.kind.favourite))

  /** Never takes a like back, and never opens the login. */
  readonly likeByDoubleTap = action(async () => {
    if (!MainService.isLogin()) return ToastUtil.showToast('请先登录')
    await until(() => !this.like.isRunning)
    await this.isPresent()
    if (this.shown.content()?.is_star) return ToastUtil.showToast('你已点赞过了')
    this.celebrates = true
    await this.like()
    this.celebrates = false
  })

  share(): void {
    const content = this.shown.content()
    if (!content) return
    if (this.kind.sharingNeedsLogin && !requireLogin()) return
    const onDelete = (closeSheet: () => void) => void this.remove(content.id, closeSheet)
    void shareContent(
      { ...this.kind.poster(content), id: content.id },
      this.kind.deletion?.isOffered(content) ? { onDelete } : {},
    )
  }

  private readonly remove = action(async (id: number, closeSheet: () => void) => {
    const agreesBy = this.kind.deletion?.agreesBy ?? 'confirm'
    const question = { title: '提示', content: '确定要删除吗？', confirm: '取消', cancel: '取消', [agreesBy]: '确定' }
    if ((await ask(question)) !== agreesBy) return
    const answer = await MainService.deleteMainStrategy({ id })
    ToastUtil.showToast(answer.code === SUCCESS ? '删除成功' : wordsFor(answer, '删除失败'))
    if (answer.code !== SUCCESS) return
    closeSheet()
    this.shown.onDeleted?.()
  })

  private async press(toggle: Toggle): Promise<void> {
    const id = this.shown.content()?.id
    if (id === undefined) return
    if (!MainService.isLogin()) return this.askToLogIn()
    const answer = await turnMark(
      () => this.isSet(toggle),
      () => toggle({ id }),
      this.isPresent,
    )
    if (!answer) return
    if (answer.code === SUCCESS) {
      if (this.celebrates && toggle === this.kind.star) this.bursts++
      this.isOutdated = true
      await this.read()
    } else if (!this.kind.isQuiet) {
      ToastUtil.showToast(answer.message || '操作失败')
    }
  }

  private isSet(toggle: Toggle): boolean {
    const { is_star, is_favorite } = this.shown.content() ?? {}
    return Boolean(toggle === this.kind.star ? is_star : is_favorite)
  }

  /** Waits for the present state, and asks for it where it isn't on its way. */
  private async isPresent(): Promise<boolean> {
    const { loader } = this.shown
    await until(() => !loader.isLoading)
    if (this.isOutdated || loader.hasFailed || !loader.data) await this.read()
    return !loader.hasFailed && whenRenewed()
  }

  private askToLogIn(): void {
    if (!this.kind.isQuiet) ToastUtil.showToast('请先登录')
    void navigator.open('/login')
  }

  private async read(): Promise<void> {
    await this.shown.reload()
    // A newer reading may have overtaken this one.
    await until(() => !this.shown.loader.isLoading)
    if (!this.shown.loader.hasFailed && MainService.isLogin()) this.isOutdated = false
  }
}
