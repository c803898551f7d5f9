import { ToastUtil } from '@/app/feedback/ToastUtil'
import { fetchDrawings } from '@/app/file/fetchPicture'
import { navigator } from '@/navigation/Navigator'
import { buildNumber } from '@/platform/phone/device'
import * as MainService from '@/service/MainService'
import { SUCCESS } from '@/service/model/BaseModel'

/** Offers a newer version where there is one. */
export async function checkUpdateVersion({ isShowNewMsg = false } = {}): Promise<void> {
  const answer = await MainService.getVersion()
  if (answer.code !== SUCCESS) return ToastUtil.showToast('检查版本失败')
  const newest = answer.data?.version_code
  if (typeof newest !== 'number') return
  if (newest > buildNumber) {
    const [{ default: UpdateSheet }] = await Promise.all([import('./UpdateSheet.vue'), fetchDrawings('bg_update')])
    void navigator.sheet(UpdateSheet, { version: answer.data }, { dismissible: false })
  } else if (isShowNewMsg) {
    ToastUtil.showToast('已是最新版本')
  }
}
