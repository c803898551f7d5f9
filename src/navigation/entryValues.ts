import { shallowRef, triggerRef } from 'vue'
import type { Entry } from './Entry'

/**
 * Something that entries say of themselves, for others to watch. In place of a reactive map, which keeps whatever a
 * computed value has asked it for: a closed page would stay in memory with all that it holds.
 */
export function entryValues<Value>() {
  const values = new WeakMap<Entry, Value>()
  const watched = shallowRef(values)
  return {
    get: (entry: Entry) => watched.value.get(entry),
    set(entry: Entry, value: Value) {
      values.set(entry, value)
      triggerRef(watched)
    },
  }
}
