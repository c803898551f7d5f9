import { ToastUtil } from '@/app/feedback/ToastUtil'
import { requireLogin } from '@/app/user/requireLogin'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'

const running = new Set<number>()

/**
 * Adds a tour package to the user's favourites or takes it out, and answers whether it is one now. Taps while the
 * last one still runs change nothing, on whichever card.
 */
export async function toggleFavouritePackage(id: number, isFavourite: boolean): Promise<boolean> {
  if (running.has(id)) return isFavourite
  if (!requireLogin()) return isFavourite
  running.add(id)
  const answer = await MainService.likePackage({ id })
  running.delete(id)
  if (answer.code !== SUCCESS) {
    ToastUtil.showToast(answer.message || (isFavourite ? '取消收藏失败' : '收藏失败'))
    return isFavourite
  }
  ToastUtil.showToast(isFavourite ? '已取消收藏' : '已收藏')
  return !isFavourite
}
