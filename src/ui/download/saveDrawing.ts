import { ToastUtil } from '@/app/feedback/ToastUtil'
import { AppTime } from '@/app/time/AppTime'
import { requestPermission } from '@/platform/phone/permissions'
import { saveForUser } from './saveForUser'

/** Saves a picture that the app draws itself, such as a poster, for the user and tells them how it went. */
export async function saveDrawing(draw: () => Promise<Blob>): Promise<void> {
  if (!(await requestPermission('storage'))) return ToastUtil.showToast('请开启存储权限')
  try {
    await saveForUser(await draw(), `${AppTime.milliClientNow}.png`, '保存成功')
  } catch {
    ToastUtil.showToast('保存失败')
  }
}
