import { inTurn } from '@/app/feedback/inTurn'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { fetchDrawings } from '@/app/file/fetchPicture'
import { importInBackground } from '@/app/importChunk'
import { navigator } from '@/navigation/Navigator'
import { buildNumber } from '@/platform/phone/device'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/ServiceAnswer'

interface Options {
  /** Also tells the user if there is no newer version. */
  readonly tellsIfNewest?: boolean
  /** Whether the offer may open now. Without this function it opens as soon as nothing covers the page. */
  readonly isFree?: () => boolean
}

/** How often a newer version has been offered since the app started. */
let offers = 0

/** Offers a newer version if there is one. Resolves once the offer has closed. */
export async function offerUpdate({ tellsIfNewest = false, isFree }: Options = {}): Promise<void> {
  const offersBefore = offers
  const answer = await MainService.getVersion()
  if (answer.code !== SUCCESS) return ToastUtil.showToast('检查版本失败')
  const newest = answer.data?.version_code
  if (typeof newest !== 'number') return
  if (newest > buildNumber) {
    // At the app's start nobody has asked for this check.
    const importSheet = () => import('./UpdateSheet.vue')
    const importing = tellsIfNewest ? importSheet() : importInBackground(importSheet)
    const [sheet] = await Promise.all([importing.catch(() => undefined), fetchDrawings('bg_update')])
    if (!sheet) {
      if (tellsIfNewest) ToastUtil.showToast('检查版本失败')
      return
    }
    await inTurn(async () => {
      // Another check has offered it while this one waited: that of a second tap, or of the app's start.
      if (offers > offersBefore) return
      offers++
      await navigator.sheet(sheet.default, { version: answer.data }, { dismissible: false })
    }, isFree)
  } else if (tellsIfNewest) {
    ToastUtil.showToast('已是最新版本')
  }
}
