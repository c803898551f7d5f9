import { beforeEach, expect, test, vi } from 'vitest'
import { ask } from '@/navigation/ask'
import { navigator } from '@/navigation/Navigator'
import { openOutside } from '@/platform/outside/openOutside'
import { AppInfo } from '../user/AppInfo'
import { RouteJump } from './RouteJump'

vi.mock('@/navigation/ask')
vi.mock('@/platform/outside/openOutside')
const open = vi.spyOn(navigator, 'openByText')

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

test.each([
  ['Version/18.0 Safari', 'cancel', 1],
  ['MicroMessenger/8.0.49', 'cancel', 0],
  ['MicroMessenger/8.0.49', 'confirm', 1],
] as const)(
  'in %s a half-filled form makes way for another site only as its owner says: %s',
  async (userAgent, reply, times) => {
    vi.stubGlobal('navigator', { userAgent })
    vi.stubGlobal('matchMedia', () => ({ matches: false }))
    vi.spyOn(navigator, 'holdsInput', 'get').mockReturnValue(true)
    vi.mocked(ask).mockResolvedValue(reply)
    vi.mocked(openOutside).mockClear()
    await RouteJump.jump(1, 'https://a.example')
    expect(openOutside).toHaveBeenCalledTimes(times)
  },
)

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
