import { inTurn } from '@/app/feedback/inTurn'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { fetchDrawings } from '@/app/file/fetchPicture'
import { navigator } from '@/navigation/Navigator'
import { buildNumber } from '@/platform/phone/device'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'

interface Options {
  /** Also tells the user if there is no newer version. */
  readonly isShowNewMsg?: boolean
  /** Whether the offer may open now. Without this function it opens as soon as nothing covers the page. */
  readonly isFree?: () => boolean
}

/** How often a newer version has been offered since the app started. */
let offers = 0

/** Offers a newer version if there is one. Resolves once the offer has closed. */
export async function checkUpdateVersion({ isShowNewMsg = false, isFree }: Options = {}): Promise<void> {
  const offersBefore = offers
  const answer = await MainService.getVersion()
  if (answer.code !== SUCCESS) return ToastUtil.showToast('检查版本失败')
  const newest = answer.data?.version_code
  if (typeof newest !== 'number') return
  if (newest > buildNumber) {
    const [{ default: UpdateSheet }] = await Promise.all([import('./UpdateSheet.vue'), fetchDrawings('bg_update')])
    await inTurn(async () => {
      // Another check has offered it while this one waited: that of a second tap, or of the app's start.
      if (offers > offersBefore) return
      offers++
      await navigator.sheet(UpdateSheet, { version: answer.data }, { dismissible: false })
    }, isFree)
  } else if (isShowNewMsg) {
    ToastUtil.showToast('已是最新版本')
  }
}
