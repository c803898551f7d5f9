import { shallowRef } from 'vue'

export interface Toast {
  readonly text: string
  readonly align: 'bottom' | 'center'
}

const DURATION = 2000

/** What the overlay shows: one toast at a time, whatever page is open. */
export const currentToast = shallowRef<Toast | null>(null)

export const ToastUtil = {
  showToast(text: string, align: Toast['align'] = 'bottom'): void {
    if (!text.trim()) return
    const toast = { text, align }
    currentToast.value = toast
    setTimeout(() => {
      if (currentToast.value === toast) currentToast.value = null
    }, DURATION)
  },
}
