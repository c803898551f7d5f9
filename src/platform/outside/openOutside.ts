import { parseUrl } from '@/util/url'
import { hasTabs } from '../phone/browser'

const WEB_SCHEMES = new Set(['http:', 'https:'])
const APP_SCHEMES = new Set([
  'tel:',
  'mailto:',
  'sms:',
  'weixin:',
  'alipay:',
  'alipays:',
  'upwrp:',
  'androidamap:',
  'baidumap:',
])

/** Whether a web page hears from which site people come. Some payment providers refuse them otherwise; no other page needs it. */
type Referrer = 'no-referrer' | 'origin'

/**
 * Opens a web page beside the app, or a number, address or link in the app that it belongs to. Returns whether it could:
 * other schemes open nothing, and so does a call that doesn't come from a tap, for browsers block it.
 */
export function openOutside(address: string, referrerPolicy: Referrer = 'no-referrer'): boolean {
  const url = parseUrl(address)
  if (!url) return false
  const isWeb = WEB_SCHEMES.has(url.protocol)
  if (!isWeb && !APP_SCHEMES.has(url.protocol)) return false
  if (navigator.userActivation?.isActive === false) return false
  const link = Object.assign(document.createElement('a'), { href: url.href, rel: 'noopener', referrerPolicy })
  if (isWeb && hasTabs()) link.target = '_blank'
  link.click()
  return true
}

export const isWebAddress = (address: string): boolean => WEB_SCHEMES.has(parseUrl(address)?.protocol ?? '')

export interface WaitingTab {
  /** Returns whether it went there: only to a web page, and only while the tab is open. That page hears the site's root. */
  sendTo(address: string): boolean
  close(): void
}

/**
 * For an address that comes seconds after the tap, when browsers would block a new tab: opens one in the tap, which shows
 * the given words until it is sent on. Nothing where there are no tabs, or even that is blocked.
 */
export function openWaitingTab(words: string): WaitingTab | undefined {
  const name = `waiting ${Date.now()}`
  const tab = hasTabs() ? window.open('', name) : null
  // Some browsers inside other apps give the app's own window.
  if (!tab || tab === window) return undefined
  tab.document.title = words
  tab.document.body.style.cssText = 'margin-top: 40vh; font: 4vmin sans-serif; text-align: center; color: #999'
  tab.document.body.textContent = words
  const isWaiting = () => {
    try {
      return !tab.closed && tab.document !== null
    } catch {
      // The user has left the page in that tab.
      return false
    }
  }
  return {
    sendTo(address) {
      if (!isWaiting() || !isWebAddress(address)) return false
      // The link stands in the app: an empty page names no site, whatever its own links say.
      const way = { href: address, target: name, referrerPolicy: 'origin' }
      Object.assign(document.createElement('a'), way).click()
      tab.opener = null
      return true
    },
    close: () => tab.close(),
  }
}
