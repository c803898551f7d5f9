const WEB = new Set(['http:', 'https:'])
const APPS = new Set([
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

/**
 * Opens a web page beside the app, or a number, address or link in the app that it belongs to. Answers whether it could:
 * other schemes open nothing, and so does a call that doesn't come from a tap, for browsers block it.
 */
export function openOutside(address: string): boolean {
  if (!URL.canParse(address)) return false
  const url = new URL(address)
  const isWeb = WEB.has(url.protocol)
  if (!isWeb && !APPS.has(url.protocol)) return false
  if (navigator.userActivation?.isActive === false) return false
  const link = document.createElement('a')
  link.href = url.href
  link.rel = 'noopener'
  if (isWeb) link.target = '_blank'
  link.click()
  return true
}
