import { ToastUtil } from '@/app/feedback/ToastUtil'
import { downloadWithProgress, isDownloadable } from '@/platform/storage/download'
import { canSave, saveForUser } from '@/ui/download/saveForUser'

/**
 * Downloads the new version and hands it to the user. Returns whether the offer can close by itself. After a failure it
 * stays until the user closes it.
 */
export async function downloadUpdate(address: string | null, onProgress: (share: number) => void): Promise<boolean> {
  if (!isDownloadable(address)) {
    ToastUtil.showToast('更新地址异常')
    return false
  }
  if (!canSave(address)) return true
  try {
    const file = await downloadWithProgress(address, onProgress)
    await saveForUser(file, file.name, '')
    return true
  } catch {
    ToastUtil.showToast('下载出错')
    return false
  }
}
