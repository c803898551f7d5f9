import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { isDownloadable } from '../storage/download'
import { openOutside, openWaitingTab } from './openOutside'

const link = { href: '', rel: '', target: '', click: vi.fn() }

beforeEach(() => {
  vi.stubGlobal('document', { createElement: () => Object.assign(link, { href: '', rel: '', target: '' }) })
  vi.stubGlobal('navigator', { userAgent: '' })
  vi.stubGlobal('location', new URL('http://app.example/'))
})

afterEach(() => {
  vi.unstubAllGlobals()
  vi.clearAllMocks()
})

it.each([
  ['https://a.example/x', '_blank'],
  ['HTTP://a.example/', '_blank'],
  ['tel:400-800', ''],
  ['weixin://pay?x=1', ''],
])('opens %s', (address, target) => {
  expect(openOutside(address)).toBe(true)
  expect(link).toMatchObject({ target, rel: 'noopener', referrerPolicy: 'no-referrer' })
  expect(link.click).toHaveBeenCalledOnce()
})

it.each([
  'iPhone MicroMessenger/8.0.49',
  'Android MQQBrowser/6.2 QQ/8.9.8',
  'iPhone Weibo (iPhone14,5)',
  'Android AlipayClient/10.5',
])('lets a web page take the place of the app where there are no tabs: %s', (userAgent) => {
  vi.stubGlobal('navigator', { userAgent })
  openOutside('https://a.example/x')
  expect([link.target, link.click.mock.calls.length]).toEqual(['', 1])
})

it("writes nothing over the app where a new tab is the app's own window", () => {
  const window = { open: (): object => window }
  vi.stubGlobal('window', window)
  expect(openWaitingTab('支付跳转中...')).toBeUndefined()
})

it.each([
  'javascript:alert(1)',
  ' JavaScript:alert(1)',
  'data:text/html,x',
  'file:///etc/passwd',
  '/me',
  '',
  'intent:x',
])('opens nothing for "%s"', (address) => {
  expect(openOutside(address)).toBe(false)
  expect(link.click).not.toHaveBeenCalled()
})

it.each([
  ['https://cdn.example/app.apk', true],
  ['/file/app.apk', true],
  ['http://app.example/app.apk', true],
  ['http://cdn.example/app.apk', false],
  ['javascript:alert(1)', false],
  ['', false],
  [null, false],
])('knows whether %s may be downloaded', (address, allowed) => {
  expect(isDownloadable(address)).toBe(allowed)
})
