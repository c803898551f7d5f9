import { shallowRef, triggerRef } from 'vue'

/**
 * A `WeakMap` that can be watched, such as the colour of the phone's bars by page. Vue's `reactive(new WeakMap())` keeps each key
 * that a computed value has looked up: a closed page would stay in memory with all that it holds.
 */
export function reactiveWeakMap<Key extends object, Value>() {
  const values = new WeakMap<Key, Value>()
  const watched = shallowRef(values)
  return {
    get: (key: Key) => watched.value.get(key),
    set(key: Key, value: Value) {
      values.set(key, value)
      triggerRef(watched)
    },
  }
}
