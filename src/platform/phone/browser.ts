// What the browser around the app can't do, by its own account. No feature tells: these calls seem to work there.

export const isInWeChat = (): boolean => /MicroMessenger/i.test(navigator.userAgent)

/** The browsers inside WeChat, QQ, Weibo and Alipay lose what becomes a download. */
export const takesDownloads = (): boolean => !/MicroMessenger| QQ\/|Weibo|AlipayClient/i.test(navigator.userAgent)

/** iPads call themselves Macs, but no Mac has a touch screen. */
export const isOnIPhone = (): boolean =>
  /iPhone|iPad|iPod/.test(navigator.userAgent) ||
  (navigator.userAgent.includes('Macintosh') && navigator.maxTouchPoints > 1)

/** There the same screens stand in the frame of a phone. */
export const isOnComputer = (): boolean => matchMedia('(hover: hover) and (pointer: fine)').matches

/** Opened from the home screen, the app has the whole screen to itself. */
const isInstalled = () => matchMedia('(display-mode: standalone)').matches

/** Elsewhere, as in the browsers inside those apps, another page takes the app's place, or stays empty. */
export const hasTabs = (): boolean => takesDownloads() && !(isOnIPhone() && isInstalled())
