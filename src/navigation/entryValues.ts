import { shallowRef, triggerRef } from 'vue'
import type { Entry } from './Entry'

/**
 * A value for each entry that others can watch, such as the colour of the phone's bars over it. A reactive map wouldn't do: it
 * keeps each entry that a computed value has looked up, so a closed page would stay in memory with all that it holds.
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
