import { shallowRef, watch } from 'vue'
import { useInFront } from '@/navigation/useInFront'

export interface Toast {
  readonly text: string
  readonly align: 'bottom' | 'center'
}

const DURATION = 2000

/** The toast on the screen. There is one at a time, and it stays when another page opens. */
export const currentToast = shallowRef<Toast | null>(null)

const isInFront = useInFront()
let timer: ReturnType<typeof setTimeout> | undefined

function hideLater(): void {
  clearTimeout(timer)
  timer = setTimeout(() => {
    if (isInFront()) currentToast.value = null
  }, DURATION)
}

// A toast that came while the app was in the background stays until people have had time to read it.
watch(isInFront, (isBack) => isBack && hideLater())

export const ToastUtil = {
  showToast(text: string, align: Toast['align'] = 'bottom'): void {
    if (!text.trim()) return
    currentToast.value = { text, align }
    hideLater()
  },
}
