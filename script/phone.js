/** The phone that the screens are drawn for. */
export const phone = {
  viewport: { width: 375, height: 812 },
  deviceScaleFactor: 2,
  isMobile: true,
  hasTouch: true,
  locale: 'zh-CN',
  timezoneId: 'Asia/Shanghai',
}

/** A computer with a mouse, where the app stands in a frame. */
export const desktop = {
  viewport: { width: 1280, height: 900 },
  deviceScaleFactor: 1,
  isMobile: false,
  hasTouch: false,
  locale: 'zh-CN',
  timezoneId: 'Asia/Shanghai',
}

/**
 * Leaves the room that the phone's own bars take at the top and at the bottom. If the browser's developer
 * tools were opened a second time, that would be undone: callers who need them get the session from here.
 * @param {import('@playwright/test').Page} page
 */
export async function reserveBars(page) {
  const devTools = await page.context().newCDPSession(page)
  const insets = { top: 44, topMax: 44, bottom: 34, bottomMax: 34 }
  await devTools.send('Emulation.setSafeAreaInsetsOverride', { insets })
  return devTools
}

/**
 * Tools tap so fast that the app would ignore the second of two taps on one spot as an echo. So their time stamps are
 * spread, a second apart.
 * @param {import('@playwright/test').Page} page
 */
export async function tapAtLeisure(page) {
  await page.addInitScript(() => {
    let taps = 0
    const delay = (/** @type {Event} */ event) =>
      Object.defineProperty(event, 'timeStamp', { value: event.timeStamp + 1000 * taps++ })
    window.addEventListener('pointerdown', delay, { capture: true })
  })
}
