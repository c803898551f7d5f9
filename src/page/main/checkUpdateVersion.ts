import { inTurn } from '@/app/feedback/inTurn'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { fetchDrawings } from '@/app/file/fetchPicture'
import { navigator } from '@/navigation/Navigator'
import { buildNumber } from '@/platform/phone/device'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'

interface Options {
  /** Also tells that there is none. */
  readonly isShowNewMsg?: boolean
  /** When the offer may come up; at once where nothing lies over the page, unless told otherwise. */
  readonly isFree?: () => boolean
}

/** Counts the offers. */
let offers = 0

/** Offers a newer version where there is one, and resolves when the offer has gone again. */
export async function checkUpdateVersion({ isShowNewMsg = false, isFree }: Options = {}): Promise<void> {
  const offersBefore = offers
  const answer = await MainService.getVersion()
  if (answer.code !== SUCCESS) return ToastUtil.showToast('检查版本失败')
  const newest = answer.data?.version_code
  if (typeof newest !== 'number') return
  if (newest > buildNumber) {
    const [{ default: UpdateSheet }] = await Promise.all([import('./UpdateSheet.vue'), fetchDrawings('bg_update')])
    await inTurn(async () => {
      // A second tap, or the app's start, has offered it meanwhile.
      if (offers > offersBefore) return
      offers++
      await navigator.sheet(UpdateSheet, { version: answer.data }, { dismissible: false })
    }, isFree)
  } else if (isShowNewMsg) {
    ToastUtil.showToast('已是最新版本')
  }
}
