import { LoadingUtil } from '@/app/feedback/LoadingUtil'

// A save goes on when its loading box is hidden, and when its page is left. Meanwhile nothing else may touch the files.
let hideBox: (() => void) | undefined

function showBox(): void {
  hideBox?.()
  hideBox = LoadingUtil.showLoading({ msg: '材料上传中...' })
}

/** Whether a save is running; its box then comes back. */
export function waitsForSave(): boolean {
  if (hideBox) showBox()
  return hideBox !== undefined
}

export async function runSave(save: () => Promise<void>): Promise<void> {
  showBox()
  try {
    await save()
  } finally {
    hideBox?.()
    hideBox = undefined
  }
}
