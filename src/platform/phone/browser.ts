// What the browser can't do. Only its own name tells that: such browsers have the functions all the same, and report no error.

export const isInWeChat = (): boolean => /MicroMessenger/i.test(navigator.userAgent)

/** In the browsers inside WeChat, QQ, Weibo and Alipay, a download leads to nothing. */
export const takesDownloads = (): boolean => !/MicroMessenger| QQ\/|Weibo|AlipayClient/i.test(navigator.userAgent)

/** iPads call themselves Macs, but no Mac has a touch screen. */
export const isOnIPhone = (): boolean =>
  /iPhone|iPad|iPod/.test(navigator.userAgent) ||
  (navigator.userAgent.includes('Macintosh') && navigator.maxTouchPoints > 1)

/** On a computer the app is shown in the frame of a phone. */
export const isOnComputer = (): boolean => matchMedia('(hover: hover) and (pointer: fine)').matches

/** Opened from the home screen, the app has the whole screen to itself. */
const isInstalled = () => matchMedia('(display-mode: standalone)').matches

/**
 * Browsers inside other apps have no tabs, nor has an app on an iPhone's home screen. A page that is to open in a new tab
 * would take the app's place there, or stay empty.
 */
export const hasTabs = (): boolean => takesDownloads() && !(isOnIPhone() && isInstalled())
