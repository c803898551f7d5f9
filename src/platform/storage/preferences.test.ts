import { afterEach, expect, it, vi } from 'vitest'
import { preferences } from './preferences'

afterEach(() => vi.unstubAllGlobals())

const stored = new Map<string, string>()
const working = {
  getItem: (key: string) => stored.get(key) ?? null,
  setItem: (key: string, value: string) => stored.set(key, value),
  removeItem: (key: string) => stored.delete(key),
}
const refuse = () => {
  throw new DOMException('No', 'QuotaExceededError')
}

it.each([
  ['works', working],
  ['is full', { ...working, setItem: refuse }],
  ['is forbidden', { getItem: refuse, setItem: refuse, removeItem: refuse }],
])('keeps values while the storage %s', (_, storage) => {
  vi.stubGlobal('localStorage', storage)
  stored.set('text', 'old')
  preferences.set('text', '7-3')
  preferences.set('number', 42)
  preferences.set('flag', true)
  preferences.set('list', ['a', 'b,c'])
  expect(preferences.getText('text')).toBe('7-3')
  expect(preferences.getInteger('number')).toBe(42)
  expect(preferences.getInteger('text')).toBeUndefined()
  expect(preferences.getFlag('flag')).toBe(true)
  expect(preferences.getList('list')).toEqual(['a', 'b,c'])
  expect(preferences.getList('text')).toEqual([])
  preferences.remove('text')
  expect(preferences.getText('text')).toBeUndefined()
})
