import { shallowRef, watch } from 'vue'
import { useForeground } from '@/navigation/useForeground'

export interface Toast {
  readonly text: string
  readonly align: 'bottom' | 'center'
}

const DURATION = 2000

/** The toast on the screen. There is one at a time, and it stays when another page opens. */
export const currentToast = shallowRef<Toast | null>(null)

const isInForeground = useForeground()
let timer: ReturnType<typeof setTimeout> | undefined

function hideLater(): void {
  clearTimeout(timer)
  timer = setTimeout(() => {
    if (isInForeground()) currentToast.value = null
  }, DURATION)
}

// A toast that came while the app was in the background stays until people have had time to read it.
watch(isInForeground, (isBack) => isBack && hideLater())

export const ToastUtil = {
  showToast(text: string, align: Toast['align'] = 'bottom'): void {
    if (!text.trim()) return
    currentToast.value = { text, align }
    hideLater()
  },
}
