import { expect, test } from 'vitest'
import { computed } from 'vue'
import { preferences } from '@/platform/storage/preferences'
import { RecentList, type RecentOptions } from './RecentList'

test.each<[RecentOptions, string, string]>([
  [{}, 'abca', 'acb'],
  [{ limit: 3 }, 'abcd', 'dcb'],
  [{ limit: 3, knownStays: true }, 'abcad', 'dcb'],
  [{ limit: 3, oldestFirst: true }, 'abcad', 'cad'],
  [{ limit: Number.POSITIVE_INFINITY, oldestFirst: true, knownStays: true }, 'abcdefghijka', 'abcdefghijk'],
])('with %o, adding %s leaves %s', (options, added, left) => {
  const list = RecentList.ofWords('letters', options)
  list.clear()
  for (const letter of added) list.add(letter)
  expect(list.items.join('')).toBe(left)
})

test('what shows one list follows another of the same key', () => {
  const shown = computed(() => RecentList.ofWords('words').items)
  expect(shown.value).toEqual([])
  RecentList.ofWords('words').add('海')
  expect(shown.value).toEqual(['海'])
})

test('records are told apart by their identity, and what is no record is passed over', () => {
  preferences.set('cities', ['{"name":"成都","code":"1"}', '{', 'null', '7'])
  const list = RecentList.ofRecords<{ name: string; code: string }>('cities', ({ name }) => name, { knownStays: true })
  list.add({ name: '成都', code: '2' })
  list.add({ name: '三亚', code: '3' })
  expect(list.items.map(({ code }) => code)).toEqual(['3', '2'])
  list.remove({ name: '成都', code: '' })
  expect(preferences.getList('cities')).toEqual(['{"name":"三亚","code":"3"}'])
})
