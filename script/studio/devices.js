import { desktop, phone, reserveBars } from '../phone.js'

/**
 * New devices with an empty browser page. A phone always lies ready, for that takes a moment.
 * @param {import('@playwright/test').Browser} browser
 */
export function stockDevices(browser) {
  /** @type {Promise<import('@playwright/test').Page> | undefined} */
  let ready = makePhone()

  return {
    takePhone() {
      const page = ready ?? makePhone()
      ready = undefined
      return page
    },
    async takeDesktop() {
      const context = await browser.newContext({ ...desktop, reducedMotion: 'reduce' })
      return context.newPage()
    },
    refill() {
      ready ??= makePhone()
    },
  }

  async function makePhone() {
    const context = await browser.newContext({ ...phone, reducedMotion: 'reduce' })
    const page = await context.newPage()
    await reserveBars(page)
    return page
  }
}
