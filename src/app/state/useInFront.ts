import { ref } from 'vue'
import { endWithOwner } from '@/navigation/Reactive'
import { isInForeground, onBackground, onForeground } from '@/platform/phone/lifeCycle'

/** Tells whether the app is on the screen, for as long as the component or controller that asks is there. */
export function useInFront(): () => boolean {
  const isInFront = ref(isInForeground())
  const follow = () => {
    isInFront.value = isInForeground()
  }
  endWithOwner(onBackground(follow))
  endWithOwner(onForeground(follow))
  return () => isInFront.value
}
