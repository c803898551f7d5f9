import { afterEach, expect, test, vi } from 'vitest'
import { requestPermission } from './permissions'

afterEach(() => vi.unstubAllGlobals())

const answering = (state: string) => ({ query: async () => ({ state }) })
const refusing = (code: number) => ({
  getCurrentPosition: (_: unknown, fail: (error: object) => void) => fail({ code, PERMISSION_DENIED: 1 }),
})

test.each([
  ['allows it', answering('granted'), undefined, true],
  ['refuses it', answering('denied'), undefined, false],
  ['asks, and is told no', answering('prompt'), refusing(1), false],
  ['asks, and is allowed but finds nothing', answering('prompt'), refusing(2), true],
  ['lies inside another app, and has no word for it', undefined, undefined, true],
  ['knows no such question', { query: () => Promise.reject(new TypeError()) }, undefined, true],
  ['never answers', { query: () => new Promise(() => {}) }, undefined, true],
])('a browser that %s', async (_, permissions, geolocation, isAllowed) => {
  vi.stubGlobal('navigator', { permissions, geolocation })
  expect(await requestPermission('location')).toBe(isAllowed)
})
