import { computed, type MaybeRefOrGetter, shallowReactive, toValue, watchEffect } from 'vue'
import { useEntry } from '@/navigation/controller'
import type { Entry } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'

/** White on pictures and veils, dark on light bars. */
export type BarColor = 'white' | 'dark'

interface Bars {
  /** The clock and the battery at the top. */
  readonly top: BarColor
  /** The strip at the bottom. */
  readonly bottom: BarColor
}

const LIGHT_PAGE: Bars = { top: 'dark', bottom: 'dark' }
const SHEET: Bars = { top: 'white', bottom: 'dark' }
const DIALOG: Bars = { top: 'white', bottom: 'white' }

const wishes = shallowReactive(new Map<Entry, Bars>())

/** Says what colour the phone's own bars have over this page; they are dark unless it speaks. */
export function useStatusBar(top: MaybeRefOrGetter<BarColor>, bottom: MaybeRefOrGetter<BarColor> = top): void {
  const entry = useEntry()
  watchEffect(() => wishes.set(entry, { top: toValue(top), bottom: toValue(bottom) }))
  entry.onClose(() => wishes.delete(entry))
}

export const statusBar = computed<Bars>(() => {
  const top = navigator.entries.value.findLast((entry) => entry.isOpen)
  if (!top || top.kind === 'page') return (top && wishes.get(top)) ?? LIGHT_PAGE
  return top.kind === 'sheet' ? SHEET : DIALOG
})
