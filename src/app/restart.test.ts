import { beforeEach, expect, test, vi } from 'vitest'
import { navigator } from '@/navigation/Navigator'
import { preferences } from '@/platform/storage/preferences'
import { session } from '@/service/connection/session'
import { keepPlaceOnLeaving, pagesToReopen } from './restart'

const FLIGHTS = ['/PlaneList?', { formCity: { city: '成都' }, startDate: new Date(0) }]
const PAYMENT = ['/PayWebPage?', { orderId: '7' }]

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('window', new EventTarget())
  const kept = new Map<string, string>()
  vi.stubGlobal('sessionStorage', {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, value: string) => kept.set(key, value),
    removeItem: (key: string) => kept.delete(key),
  })
  const pages = [FLIGHTS, PAYMENT].map(([name, argument]) => ({
    kind: 'page',
    isOpen: true,
    name: String(name).slice(0, -1),
    parameters: {},
    argument,
  }))
  vi.spyOn(navigator.entries, 'value', 'get').mockReturnValue(pages as never)
  preferences.remove('sharedCode')
})

test.each([
  ['who comes back from a web page', () => {}, [FLIGHTS, PAYMENT]],
  ['who opens the app hours later', () => vi.advanceTimersByTime(7_200_000), undefined],
  ['who follows a shared link in the same tab', () => preferences.set('sharedCode', 'MS0xMg=='), undefined],
  ['somebody else', () => Object.assign(session, { token: 'another' }), undefined],
])('%s finds what they want', (_, happens, pages) => {
  keepPlaceOnLeaving()
  window.dispatchEvent(new Event('pagehide'))
  happens()
  expect(pagesToReopen()).toEqual(pages)
  expect(pagesToReopen()).toBeUndefined()
})

test('a reload after the web page has not come starts the app anew', () => {
  const timeout = new AbortController()
  vi.spyOn(AbortSignal, 'timeout').mockReturnValue(timeout.signal)
  keepPlaceOnLeaving()
  timeout.abort()
  window.dispatchEvent(new Event('pagehide'))
  expect(pagesToReopen()).toBeUndefined()
})
