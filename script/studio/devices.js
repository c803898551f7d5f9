import { desktop, phone, reserveBars, tapAtLeisure } from '../phone.js'

/**
 * New devices with an empty browser page. A phone always lies ready, for that takes a moment.
 * @param {import('@playwright/test').Browser} browser
 */
export function stockDevices(browser) {
  /** @type {Promise<import('@playwright/test').Page> | undefined} */
  let ready = makePhone()

  return {
    /** @param {{ desktop?: boolean, tab?: boolean }} options */
    take(options) {
      if (options.desktop) return makeDevice(desktop)
      if (options.tab) return makeDevice(phone)
      const page = ready ?? makePhone()
      ready = undefined
      return page
    },
    refill() {
      ready ??= makePhone()
    },
  }

  /** @param {typeof phone} device */
  async function makeDevice(device) {
    const context = await browser.newContext({ ...device, reducedMotion: 'reduce' })
    const page = await context.newPage()
    await tapAtLeisure(page)
    return page
  }

  async function makePhone() {
    const page = await makeDevice(phone)
    await reserveBars(page)
    return page
  }
}
