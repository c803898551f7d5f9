import { onMounted, onUnmounted, type Ref, ref, type ShallowRef } from 'vue'

/** Whether any of the element is on the screen, and not scrolled away. */
export function useOnScreen(element: Readonly<ShallowRef<HTMLElement | null>>): Readonly<Ref<boolean>> {
  const isOnScreen = ref(true)
  const places = new IntersectionObserver((moves) => {
    isOnScreen.value = moves.at(-1)?.isIntersecting ?? true
  })
  onMounted(() => element.value && places.observe(element.value))
  onUnmounted(() => places.disconnect())
  return isOnScreen
}
