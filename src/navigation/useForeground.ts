import { ref } from 'vue'
import { isInForeground, onBackground, onForeground } from '@/platform/phone/lifeCycle'

const isShown = ref(true)
let isFollowing = false

/** `isInForeground` in a form that can be watched: whether the app is on the screen. */
export function useForeground(): () => boolean {
  // Tests without a browser import this too.
  if (!isFollowing && 'document' in globalThis) {
    isFollowing = true
    isShown.value = isInForeground()
    onBackground(() => {
      isShown.value = false
    })
    onForeground(() => {
      isShown.value = true
    })
  }
  return () => isShown.value
}
