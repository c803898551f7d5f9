import { afterEach, expect, test, vi } from 'vitest'
import { currentToast } from '../feedback/ToastUtil'
import { LocationUtil } from './LocationUtil'

vi.mock('@/platform/phone/location', () => ({ currentPosition: async () => [18.25, 109.5] }))
vi.mock('@/platform/phone/permissions', () => ({
  permissionState: async () => 'prompt',
  requestPermission: async () => true,
}))

afterEach(() => vi.unstubAllGlobals())

async function cityWhenTold(answer: Response, refresh = true) {
  vi.stubGlobal('fetch', async () => answer)
  return (await LocationUtil.getCurrentPlacemarkFirst(refresh))?.city
}

test('the last place stands in where the map service knows none; only a failure is told', async () => {
  expect(await cityWhenTold(Response.json({ result: { addressComponent: { city: '三亚市' } } }))).toBe('三亚市')
  expect(await cityWhenTold(Response.json({ result: {} }))).toBe('三亚市')
  expect(currentToast.value).toBeNull()

  expect(await cityWhenTold(Response.json({}, { status: 500 }))).toBeUndefined()
  expect(currentToast.value?.text).toBe('请开启定位权限')
  expect(await cityWhenTold(Response.error(), false)).toBe('三亚市')
})
