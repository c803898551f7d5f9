import { ref } from 'vue'
import { isInForeground, onBackground, onForeground } from '@/platform/phone/lifeCycle'

const isInFront = ref(true)
let isFollowing = false

/** Tells whether the app is on the screen. */
export function useInFront(): () => boolean {
  // Tests without a browser import this too.
  if (!isFollowing && 'document' in globalThis) {
    isFollowing = true
    isInFront.value = isInForeground()
    onBackground(() => {
      isInFront.value = false
    })
    onForeground(() => {
      isInFront.value = true
    })
  }
  return () => isInFront.value
}
