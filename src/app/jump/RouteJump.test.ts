import { beforeEach, expect, test, vi } from 'vitest'
import { navigator } from '@/navigation/Navigator'
import { AppInfo } from '../user/AppInfo'
import { RouteJump } from './RouteJump'

const open = vi.spyOn(navigator, 'openUntyped')

beforeEach(() => {
  vi.spyOn(AppInfo, 'isAgreePrivacy').mockReturnValue(true)
  open.mockReset().mockResolvedValue(undefined)
})

test.each([
  ['/packageInfo?123', '/packageInfo', '123'],
  ['/packageInfo? -0x1F ', '/packageInfo', '-0x1F'],
  [' /visa/info ? {"id": 5}', '/visa/info', { id: 5 }],
  ['/search?[1,2]?ignored', '/search', [1, 2]],
  ['/search?12 Apostel', '/search', '12 Apostel'],
  ['/search?', '/search', ''],
])('%s opens its page with its argument', async (link, name, argument) => {
  expect(await RouteJump.jump(2, link)).toBe(true)
  expect(open).toHaveBeenCalledWith(name, argument, { duplicates: true, fromLink: true })
})

test('without an argument the current page does not open again', async () => {
  await RouteJump.jump(2, '/home/activity2')
  expect(open).toHaveBeenCalledWith('/home/activity2', undefined, { duplicates: false, fromLink: true })
})

test('nothing of the app opens before its user has consented', async () => {
  vi.mocked(AppInfo.isAgreePrivacy).mockReturnValue(false)
  expect(await RouteJump.jump(2, '/home/hotel')).toBe(false)
  expect(open).not.toHaveBeenCalled()
})

test('nothing opens for other types, empty links and broken JSON', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const links = [
    [3, '/search'],
    [undefined, '/search'],
    [2, ' / '],
    [2, null],
    [2, '/search?{"id":'],
  ] as const
  for (const [type, link] of links) expect(await RouteJump.jump(type, link)).toBe(false)
  expect(open).not.toHaveBeenCalled()
})
