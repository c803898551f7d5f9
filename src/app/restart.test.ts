import { beforeEach, expect, test, vi } from 'vitest'
import { navigator } from '@/navigation/Navigator'
import { preferences } from '@/platform/storage/preferences'
import { session } from '@/service/connection/session'
import { HotelStay, stayOf } from './place/HotelStay'
import { keepPlaceOnLeaving, pagesToReopen, type StartPage } from './restart'

const FLIGHTS: StartPage = ['/PlaneList?', { formCity: { city: '成都' }, startDate: new Date(0) }]
const PAYMENT: StartPage = ['/PayWebPage?', { orderId: '7' }]

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('window', new EventTarget())
  const kept = new Map<string, string>()
  vi.stubGlobal('sessionStorage', {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, value: string) => kept.set(key, value),
    removeItem: (key: string) => kept.delete(key),
  })
  preferences.remove('sharedCode')
  show(FLIGHTS, PAYMENT)
})

function show(...pages: StartPage[]) {
  const entries = pages.map(([address, argument]) => ({
    kind: 'page',
    isOpen: true,
    name: address.slice(0, -1),
    parameters: {},
    argument,
  }))
  vi.spyOn(navigator.entries, 'value', 'get').mockReturnValue(entries as never)
}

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

test('the pages of a hotel open for the nights that were chosen, which they still share', () => {
  const stay = new HotelStay()
  stay.choose(new Date(2026, 4, 7), new Date(2026, 4, 9))
  show(['/home/hotel/result?', { stay }], ['/home/details?', { stay }])
  keepPlaceOnLeaving()
  window.dispatchEvent(new Event('pagehide'))
  const [list, hotel] = (pagesToReopen() ?? []).map(([, argument]) => stayOf(argument as { stay: object }))
  expect(list?.days).toEqual({ in_date: '2026-05-07', out_date: '2026-05-09' })
  expect(hotel).toBe(list)
})

test('a reload after the web page has not come starts the app anew', () => {
  const timeout = new AbortController()
  vi.spyOn(AbortSignal, 'timeout').mockReturnValue(timeout.signal)
  keepPlaceOnLeaving()
  timeout.abort()
  window.dispatchEvent(new Event('pagehide'))
  expect(pagesToReopen()).toBeUndefined()
})
