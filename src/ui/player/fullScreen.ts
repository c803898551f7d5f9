import { onBeforeUnmount, ref, type ShallowRef } from 'vue'
import { navigator } from '@/navigation/Navigator'
import FullScreenCurtain from './FullScreenCurtain.vue'

/**
 * Lets a dialog element fill the phone's screen from where it stands in the document. A video would stop if it were
 * moved, and a slide would hold back whatever is only fixed to the screen.
 */
export function useFullScreen(box: Readonly<ShallowRef<HTMLDialogElement | null>>) {
  const isFull = ref(false)

  async function enter(): Promise<void> {
    const dialog = box.value
    if (!dialog || isFull.value) return
    isFull.value = true
    dialog.showModal()
    await navigator.dialog(FullScreenCurtain, { of: dialog })
    dialog.close()
    isFull.value = false
  }

  const leave = () => box.value?.close()
  onBeforeUnmount(leave)

  return { isFull, enter, leave }
}
