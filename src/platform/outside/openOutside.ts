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

/** Whether a web page is told from which site people come. Some payment providers insist on it; no other page needs it. */
type Referrer = 'no-referrer' | 'origin'

/**
 * Opens a web page, if possible in a tab of its own, or a phone number, mail address or link in the app that it belongs to.
 * Returns whether it could: other schemes open nothing, and browsers block calls that don't come from a tap.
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
  /** Returns whether the tab went there: only to a web page, and only if the user hasn't closed or left the tab. */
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
  // Some browsers inside other apps open no tab, but return the app's own window.
  if (!tab || tab === window) return undefined
  tab.document.title = words
  tab.document.body.style.cssText = 'margin-top: 40vh; font: 4vmin sans-serif; text-align: center; color: #999'
  tab.document.body.textContent = words
  const isWaiting = () => {
    try {
      return !tab.closed && tab.document !== null
    } catch {
      // The tab shows another site by now, whose document can't be read.
      return false
    }
  }
  return {
    sendTo(address) {
      if (!isWaiting() || !isWebAddress(address)) return false
      // The page must be told from which site people come. A link in the empty tab couldn't do that. So the app clicks one of
      // its own, which opens in that tab.
      const way = { href: address, target: name, referrerPolicy: 'origin' }
      Object.assign(document.createElement('a'), way).click()
      tab.opener = null
      return true
    },
    close: () => tab.close(),
  }
}
