import { onMounted, type ShallowRef } from 'vue'
import { useEntry } from '@/navigation/controller'
import type { Entry } from '@/navigation/Entry'
import { navigator } from '@/navigation/Navigator'
import { reactiveWeakMap } from '@/navigation/reactiveWeakMap'

const sheets = reactiveWeakMap<Entry, HTMLElement>()

/** A sheet says where it stands, so that toasts keep clear of it. */
export function useSheetTop(sheet: Readonly<ShallowRef<HTMLElement | null>>): void {
  const entry = useEntry()
  onMounted(() => sheet.value && sheets.set(entry, sheet.value))
}

/** How far below the screen's upper edge the sheet begins that lies on top, if one does. */
export function topOfSheet(): number | null {
  const top = navigator.entries.value.findLast((entry) => entry.isOpen)
  return (top && sheets.get(top)?.offsetTop) ?? null
}
