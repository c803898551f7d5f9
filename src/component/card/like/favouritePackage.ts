import { ToastUtil } from '@/app/feedback/ToastUtil'
import { turnMark } from '@/app/state/turnMark'
import { requireLogin } from '@/app/user/requireLogin'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'

const running = new Set<number>()

/**
 * Adds a tour package to the user's favourites or takes it out, and returns whether it is one now. Taps while the
 * last one still runs change nothing, on whichever card.
 */
export async function toggleFavouritePackage(id: number, isShown: () => boolean): Promise<boolean> {
  if (running.has(id) || !requireLogin()) return isShown()
  running.add(id)
  const answer = await turnMark(isShown, () => MainService.likePackage({ id }))
  running.delete(id)
  const isFavourite = isShown()
  if (!answer) return isFavourite
  if (answer.code !== SUCCESS) {
    ToastUtil.showToast(answer.message || (isFavourite ? '取消收藏失败' : '收藏失败'))
    return isFavourite
  }
  ToastUtil.showToast(isFavourite ? '已取消收藏' : '已收藏')
  return !isFavourite
}
