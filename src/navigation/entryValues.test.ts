import { setImmediate } from 'node:timers/promises'
import { setFlagsFromString } from 'node:v8'
import { runInNewContext } from 'node:vm'
import { expect, test } from 'vitest'
import { computed, shallowRef, watchSyncEffect } from 'vue'
import { Entry } from './Entry'
import { entryValues } from './entryValues'
import { navigator } from './Navigator'

const page = () => new Entry(navigator, 'page', undefined)

test('whoever asks for the value of an entry hears of a change, and keeps no entry that has gone', async () => {
  const titles = entryValues<string>()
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
