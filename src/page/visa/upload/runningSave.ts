import { ToastUtil } from '@/app/feedback/ToastUtil'
import { action } from '@/app/state/action'

/** A save goes on when its page is left. Meanwhile nothing else may touch the files. */
export const runSave = action((save: () => Promise<void>) => save())

/** Whether a save is running, which the person is told. */
export function waitsForSave(): boolean {
  if (runSave.isRunning) ToastUtil.showToast('材料上传中...')
  return runSave.isRunning
}
