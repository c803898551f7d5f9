import { setImmediate } from 'node:timers/promises'
import { setFlagsFromString } from 'node:v8'
import { runInNewContext } from 'node:vm'
import { expect, test } from 'vitest'
import { computed, shallowRef, watchSyncEffect } from 'vue'
import { Entry } from './Entry'
import { navigator } from './Navigator'
import { reactiveWeakMap } from './reactiveWeakMap'

const page = () => new Entry(navigator, 'page', undefined)

test('whoever looks up a page hears when its value changes, and keeps no page that has gone', async () => {
  const titles = reactiveWeakMap<Entry, string>()
  const top = shallowRef(page())
  const title = computed(() => titles.get(top.value))
  const shown: unknown[] = []
  // The computed value loses its only reader here, and gets another. After that a reactive map would keep the entry for good.
  for (const name of ['one', 'two']) {
    const stop = watchSyncEffect(() => shown.push(title.value))
    titles.set(top.value, name)
    stop()
  }
  expect(shown).toEqual([undefined, 'one', 'one', 'two'])

  top.value.close()
  const gone = new WeakRef(top.value)
  top.value = page()
  expect(title.value).toBeUndefined()
  await setImmediate()
  setFlagsFromString('--expose-gc')
  runInNewContext('gc')()
  expect(gone.deref()).toBeUndefined()
})
