import { ToastUtil } from '@/app/feedback/ToastUtil'
import { action } from '@/app/state/action'
import type { Holder } from '@/app/state/Holder'
import { markIn, turnMark } from '@/app/state/turnMark'
import { requireLogin } from '@/app/user/requireLogin'
import * as MainService from '@/service/MainService'

interface Tour {
  readonly id: number
  is_favorite?: boolean
}

/**
 * Adds a tour package to the user's favourites or takes it out. Taps while the last one still runs change nothing, on
 * whichever card. `holder` is what holds the tour.
 */
export const toggleFavouritePackage = action(
  async (holder: Holder, find: () => Tour | undefined) => {
    const id = find()?.id
    if (id === undefined || !requireLogin()) return
    const mark = markIn(find, 'is_favorite')
    const failure = mark.isSet() ? '取消收藏失败' : '收藏失败'
    const isTurned = await turnMark(holder, mark, (is_on) => MainService.likePackage({ id, is_on }), failure)
    if (isTurned) ToastUtil.showToast(mark.isSet() ? '已收藏' : '已取消收藏')
  },
  (_, find) => find()?.id,
)
