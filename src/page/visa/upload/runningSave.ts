import { LoadingUtil } from '@/app/feedback/LoadingUtil'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { action } from '@/app/state/action'

const UPLOADING = '材料上传中...'

/** A save goes on when its box is cancelled or its page is left. Meanwhile nothing else may touch the files. */
export const runSave = action((save: () => Promise<void>) =>
  save().finally(LoadingUtil.showLoading({ msg: UPLOADING, onClose() {} })),
)

/** Whether a save is running, which the person is told. */
export function waitsForSave(): boolean {
  if (runSave.isRunning) ToastUtil.showToast(UPLOADING)
  return runSave.isRunning
}
