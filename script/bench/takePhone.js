import { phone, reserveBars } from '../phone.js'

const SLOWED = 4

/**
 * A phone on which the app was used before.
 * @param {import('@playwright/test').Browser} browser
 * @param {[name: string, argument?: unknown]} [first] The page to start with, in place of the start page.
 */
export async function takePhone(browser, first) {
  const context = await browser.newContext(phone)
  const page = await context.newPage()
  const devTools = await reserveBars(page)
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: SLOWED })
  await page.addInitScript((first) => {
    localStorage.setItem('isShowMainPermissionDialog', 'true')
    if (first) window.muchengPages = [first]
  }, first)
  return { context, page, devTools }
}

/** Runs in the page: resolves when the shell has been drawn, with the milliseconds since the address was opened. */
export async function shellStands() {
  const frame = () => new Promise((resolve) => requestAnimationFrame(resolve))
  const isThere = () => {
    const top = window.mucheng?.navigator.topPage
    return top?.name === '/main' && top.view.value
  }
  while (!isThere()) await frame()
  await frame()
  await frame()
  return performance.now()
}

/** @param {number[]} values */
export const median = (values) => values.toSorted((one, other) => one - other)[values.length >> 1] ?? 0
