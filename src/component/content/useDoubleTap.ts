import { onUnmounted } from 'vue'
import { Taps } from '@/ui/viewer/Taps'

/** Returns the function to call at every tap. What a single tap does there is its argument: it runs if no second tap follows. */
export function useDoubleTap(double: () => void): (single?: () => void) => void {
  let waiting: (() => void) | undefined
  const taps = new Taps<void>({ single: () => waiting?.(), double, long() {} })
  onUnmounted(() => taps.cancel())
  return (single) => {
    waiting = single
    taps.press()
    taps.release()
    taps.click()
  }
}
