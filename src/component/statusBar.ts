import { computed, type MaybeRefOrGetter, shallowReactive, toValue, watchEffect } from 'vue'
import { useEntry } from '@/navigation/controller'
import type { Entry } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'

/** White icons for dark pictures, dark ones for light bars. */
export type StatusBarIcons = 'white' | 'dark'

const wishes = shallowReactive(new Map<Entry, StatusBarIcons>())

/** Says what colour the phone's clock and battery have over this page; without a word they are dark. */
export function useStatusBar(icons: MaybeRefOrGetter<StatusBarIcons>): void {
  const entry = useEntry()
  watchEffect(() => wishes.set(entry, toValue(icons)))
  entry.onClose(() => wishes.delete(entry))
}

/** What the top of the screen needs now; sheets and dialogs lie on a dark veil. */
export const statusBarIcons = computed<StatusBarIcons>(() => {
  const top = navigator.entries.value.findLast((entry) => entry.isOpen)
  if (!top) return 'dark'
  return top.kind === 'page' ? (wishes.get(top) ?? 'dark') : 'white'
})
