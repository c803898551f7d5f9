import { reactive } from 'vue'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { getImgUrl } from '@/app/file/getImgUrl'
import { navigator } from '@/navigation/Navigator'
import { isOnComputer } from '@/platform/phone/browser'
import { requestPermission } from '@/platform/phone/permissions'
import { downloadWithProgress } from '@/platform/storage/download'
import DownloadDialog from './DownloadDialog.vue'
import { canSave, saveForUser } from './saveForUser'
import { imageAddWaterMark } from './watermark'

/** Downloads a file, shows the progress, saves the file for the user and tells them how it went. Returns whether it is saved. */
export const DownloadUtil = {
  /** A picture or video, for the gallery. */
  downloadImage: (url: string) =>
    download(url, '保存失败', async (file) => {
      const saved = /\.(jpg|png)$/.test(url) ? await imageAddWaterMark(file) : file
      if (!saved) return fail('加水印失败')
      if (!(await requestPermission('storage'))) return fail('权限拒绝')
      return saveForUser(saved, saved.name, isOnComputer() ? '保存成功' : '已保存到相册')
    }),

  downloadFile: (url: string) => download(url, '下载失败', (file) => saveForUser(file, file.name, '下载成功')),
}

async function download(url: string, failure: string, onDone: (file: File) => Promise<boolean>): Promise<boolean> {
  if (!canSave(url)) return false
  const state = reactive({ progress: 0, isOver: false })
  void navigator.dialog(DownloadDialog, { download: state }, { dismissible: false })
  try {
    const file = await downloadWithProgress(getImgUrl(url), (share) => {
      state.progress = share
    })
    // This closes the progress dialog. Saving can take a while, and the phone may ask for permission.
    state.isOver = true
    return await onDone(file)
  } catch {
    return fail(failure)
  } finally {
    state.isOver = true
  }
}

function fail(reason: string): false {
  ToastUtil.showToast(reason)
  return false
}
