import { ToastUtil } from '@/app/feedback/ToastUtil'

// A save goes on when its page is left. Meanwhile nothing else may touch the files.
let isSaving = false

/** Whether a save is running, which the person is told. */
export function waitsForSave(): boolean {
  if (isSaving) ToastUtil.showToast('材料上传中...')
  return isSaving
}

export async function runSave(save: () => Promise<void>): Promise<void> {
  isSaving = true
  try {
    await save()
  } finally {
    isSaving = false
  }
}
