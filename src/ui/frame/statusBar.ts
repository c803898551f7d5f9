import { computed, type MaybeRefOrGetter, toValue, watchEffect } from 'vue'
import { useEntry } from '@/navigation/controller'
import type { Entry, EntryKind } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'
import { reactiveWeakMap } from '@/navigation/reactiveWeakMap'

/** White on pictures and veils, dark on light bars. */
export type BarColor = 'white' | 'dark'

interface Bars {
  /** The clock and the battery at the top. */
  readonly top: BarColor
  /** The line at the bottom, from which a swipe leads to the home screen. */
  readonly bottom: BarColor
}

const DEFAULT_BARS: Record<EntryKind, Bars> = {
  page: { top: 'dark', bottom: 'dark' },
  sheet: { top: 'white', bottom: 'dark' },
  dialog: { top: 'white', bottom: 'white' },
  drawer: { top: 'dark', bottom: 'dark' },
}

const barsByEntry = reactiveWeakMap<Entry, Bars>()

/** Sets the colour of the phone's own bars over this page. They are dark over pages that don't call this. */
export function useStatusBar(top: MaybeRefOrGetter<BarColor>, bottom: MaybeRefOrGetter<BarColor> = top): void {
  const entry = useEntry()
  watchEffect(() => barsByEntry.set(entry, { top: toValue(top), bottom: toValue(bottom) }))
}

export const statusBar = computed<Bars>(() => {
  const top = navigator.entries.value.findLast((entry) => entry.isOpen)
  return top ? (barsByEntry.get(top) ?? DEFAULT_BARS[top.kind]) : DEFAULT_BARS.page
})
