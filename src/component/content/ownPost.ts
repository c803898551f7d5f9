import { LoadingUtil } from '@/app/feedback/LoadingUtil'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { wordsFor } from '@/app/feedback/wordsFor'
import { action } from '@/app/state/action'
import type { Entry } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'
import { NoteStatus, type StrategyPost } from '@/service/api/note'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'
import OwnPostSheet from './OwnPostSheet.vue'

/** It waits for the staff, or was turned down: its menu is the author's, not the share sheet. */
export const isUnpublished = ({ status }: StrategyPost) =>
  status === NoteStatus.inReview || status === NoteStatus.rejected

/** `page` is the one that shows the post. */
export async function showOwnPostMenu({ id }: StrategyPost, page: Entry): Promise<void> {
  const remove = action(() => deletePost(id, page))
  if ((await navigator.sheet(OwnPostSheet, { remove })) === 'withdraw') await withdraw(id, page)
}

/** Leads back to the user's home page; where that isn't open, only the post's own page goes. */
export async function deletePost(id: number, page: Entry): Promise<void> {
  const answer = await MainService.deleteMainStrategy({ id })
  if (answer.code !== SUCCESS) return ToastUtil.showToast(wordsFor(answer, '删除失败'))
  if (!page.isOpen || navigator.backTo('/me/my_main_page')) return
  page.close()
}

async function withdraw(id: number, page: Entry): Promise<void> {
  const hideLoading = LoadingUtil.showLoading({ msg: '取消审核中...' })
  const answer = await MainService.cancelStrategyCheck({ id })
  hideLoading()
  ToastUtil.showToast(answer.code === SUCCESS ? '取消成功' : wordsFor(answer, '取消失败'))
  if (answer.code === SUCCESS) void page.replace('/main/strategy/publish', id)
}
