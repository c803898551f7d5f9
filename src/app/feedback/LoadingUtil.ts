import { shallowRef, watch } from 'vue'
import { navigator } from '@/navigation/Navigator'

export interface LoadingOptions {
  readonly msg?: string
  /** Runs once when the box closes, for any reason. Without it the box has no button to cancel. */
  readonly onClose?: () => void
}

export interface LoadingBox {
  readonly msg: string
  readonly showCancelBtn: boolean
  close(): void
}

/** The boxes that are open. The last one is the latest. */
export const loadingBoxes = shallowRef<readonly LoadingBox[]>([])

// Another page on top closes all boxes. It does so synchronously: otherwise a box that the new page opens at once would close,
// too.
watch(
  () => navigator.topPage,
  () => LoadingUtil.hideAllLoading(),
  { flush: 'sync' },
)

export const LoadingUtil = {
  /** Covers the screen with a loading box and returns the function that closes it. */
  showLoading({ msg = '加载中', onClose }: LoadingOptions = {}): () => void {
    const box: LoadingBox = {
      msg,
      showCancelBtn: onClose !== undefined,
      close() {
        if (!loadingBoxes.value.includes(box)) return
        loadingBoxes.value = loadingBoxes.value.filter((other) => other !== box)
        onClose?.()
      },
    }
    loadingBoxes.value = [...loadingBoxes.value, box]
    return box.close
  },

  /** Covers the screen until the work is done. Returns null if the box was closed before that. */
  during<Result>(work: Promise<Result>): Promise<Result | null> {
    return new Promise((resolve, reject) => {
      const close = LoadingUtil.showLoading({ onClose: () => resolve(null) })
      void work.then(resolve, reject).finally(close)
    })
  },

  hideAllLoading(): void {
    for (const box of loadingBoxes.value) box.close()
  },
}
