import { beforeEach, expect, test, vi } from 'vitest'
import { openOutside } from '@/platform/outside/openOutside'
import { handOver, isInstalled } from '@/platform/outside/outsideApps'
import { GpsUtil } from '@/util/place/gps'
import { currentToast, ToastUtil } from '../feedback/ToastUtil'
import { MapUtil } from './MapUtil'

vi.mock('@/platform/outside/openOutside')
vi.mock('@/platform/outside/outsideApps')

beforeEach(() => {
  vi.resetAllMocks()
  vi.mocked(openOutside).mockReturnValue(true)
})

test("the world's maps get the latitude first, converted unless told otherwise", () => {
  MapUtil.gotoGoogleMap(98.3, 7.9, { isZ: false })
  MapUtil.gotoAppleMap(104.07, 30.66)
  expect(vi.mocked(openOutside).mock.calls.flat()).toEqual([
    'https://www.google.com/maps/search/?api=1&query=7.9,98.3',
    `https://maps.apple.com/?&daddr=${GpsUtil.bd09ToGps84(30.66, 104.07).join()}`,
  ])
})

test('without its app AMap opens on the web, with the whole name', () => {
  expect(MapUtil.gotoAMapPath(104.07, 30.66, 'B&B #1')).toBe(false)
  const { searchParams } = new URL(vi.mocked(openOutside).mock.calls[0]?.[0] ?? '')
  expect([searchParams.get('to'), searchParams.get('callnative')]).toEqual(['104.07,30.66,B&B #1', '1'])
  expect(currentToast.value?.text).toBe('未检测到高德地图APP,使用网页导航~')
})

test.each([
  ['has come back from it is told nothing', ['hidden', 'visible'], []],
  ['is still here learns what may be missing', [], ['如未打开，请先安装百度地图\n或换用手机浏览器']],
])('Baidu Maps is called once by its link after a double tap, and whoever %s', async (_, states, words) => {
  vi.useFakeTimers()
  vi.stubGlobal('document', Object.assign(new EventTarget(), { visibilityState: 'visible' }))
  const tell = vi.spyOn(ToastUtil, 'showToast')
  MapUtil.gotoBaiduMap(98.3, 7.9)
  MapUtil.gotoBaiduMap(98.3, 7.9)
  expect(openOutside).toHaveBeenCalledExactlyOnceWith(expect.stringMatching(/^baidumap:.*destination=7\.9,98\.3&/))
  for (const visibilityState of states)
    Object.assign(document, { visibilityState }).dispatchEvent(new Event('visibilitychange'))
  await vi.advanceTimersByTimeAsync(1500)
  expect(tell.mock.calls.flat()).toEqual(words)
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

test('a simulated Baidu Maps gets the destination', () => {
  vi.mocked(isInstalled).mockReturnValue(true)
  expect(MapUtil.gotoBaiduMap(98.3, 7.9)).toBe(true)
  expect(handOver).toHaveBeenCalledExactlyOnceWith('baiduMap', expect.stringContaining('destination=7.9,98.3&'))
})
