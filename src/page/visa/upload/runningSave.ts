import { LoadingUtil } from '@/app/feedback/LoadingUtil'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { action } from '@/app/state/action'

const UPLOADING = '材料上传中...'

/**
 * Runs a save with a loading box. It goes on even if the user closes the box or leaves the page, and until it has ended
 * nothing else may change the files.
 */
export const runSave = action((save: () => Promise<void>) =>
  save().finally(LoadingUtil.showLoading({ msg: UPLOADING, onClose() {} })),
)

/** Returns whether a save is running. If so, it also tells the user. */
export function waitsForSave(): boolean {
  if (runSave.isRunning) ToastUtil.showToast(UPLOADING)
  return runSave.isRunning
}
