import { phone, reserveBars } from '../phone.js'

const CPU_SLOWDOWN = 4
const ACCOUNT = { phone: '13800138000', password: 'Mucheng@123', method: 2 }

/** @typedef {import('@playwright/test').Browser} Browser */
/** @typedef {[name: string, figure: string][]} Figures */

/**
 * A slow phone on which the app was never opened.
 * @param {Browser} browser
 */
export async function takeNewPhone(browser) {
  const context = await browser.newContext(phone)
  const page = await context.newPage()
  const devTools = await reserveBars(page)
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: CPU_SLOWDOWN })
  return { context, page, devTools }
}

/**
 * A slow phone on which the app was used before. No coupon pops up in the way.
 * @param {Browser} browser
 * @param {[name: string, argument?: unknown]} [first] The page to start with, in place of the start page.
 */
export async function takePhone(browser, first) {
  const taken = await takeNewPhone(browser)
  await answerNothing(taken.page, /\/coupon\/list\?.*position=2\b/)
  await taken.page.addInitScript((first) => {
    localStorage.setItem('isShowMainPermissionDialog', 'true')
    if (first) window.muchengPages = [first]
  }, first)
  return taken
}

/**
 * A slow phone on which the first seeded account is logged in, and the home page has been drawn.
 * @param {Browser} browser
 * @param {string} address
 */
export async function takeOwnPhone(browser, address) {
  const taken = await takePhone(browser, ['/main'])
  const answer = await taken.page.request.post(`${address}main/account/login`, { data: ACCOUNT })
  await taken.page.addInitScript((token) => localStorage.setItem('loginToken', token), (await answer.json()).data.token)
  await taken.page.goto(address)
  await taken.page.evaluate(homeStands)
  await quiet(taken.page, 3000)
  return taken
}

/**
 * @param {import('@playwright/test').Page} page
 * @param {RegExp} address
 */
export const answerNothing = (page, address) => page.route(address, (route) => route.fulfill({ json: { code: 20000 } }))

/** Runs in the page: resolves when the shell has been drawn, with the milliseconds since the address was opened. */
export async function shellStands() {
  const frame = () => new Promise((resolve) => requestAnimationFrame(resolve))
  const isThere = () => {
    const top = window.mucheng?.navigator.topPage
    return top?.name === '/main' && top.component.value
  }
  while (!isThere()) await frame()
  await frame()
  await frame()
  return performance.now()
}

/** Like `shellStands`, but waits for the home page with its data and all pictures that its first screen shows. */
export async function homeStands() {
  /** @param {Element} part */
  const isOnScreen = (part) => {
    const { top, left, right } = part.getBoundingClientRect()
    return top < innerHeight && right > 0 && left < innerWidth
  }
  const isThere = () => {
    const home = document.querySelector('.home')
    if (!home?.querySelector('[role=tabpanel] button') || home.querySelector('button:disabled')) return false
    if (window.mucheng?.navigator.topPage?.name !== '/main' || home.getBoundingClientRect().left > 1) return false
    return [...home.querySelectorAll('img')].every((picture) => picture.complete || !isOnScreen(picture))
  }
  while (!isThere()) await new Promise((resolve) => setTimeout(resolve, 50))
  return performance.now()
}

/**
 * Resolves after a time without requests, in milliseconds.
 * @param {import('@playwright/test').Page} page
 */
export async function quiet(page, milliseconds = 1500) {
  const isAsked = () => page.waitForEvent('request', { timeout: milliseconds }).then(Boolean, () => false)
  while (await isAsked());
}

/**
 * Megabytes that the page's scripts hold.
 * @param {import('@playwright/test').CDPSession} devTools
 */
export async function usedMemory(devTools) {
  await devTools.send('HeapProfiler.collectGarbage')
  const { usedSize } = await devTools.send('Runtime.getHeapUsage')
  return usedSize / 1e6
}

/** @param {number[]} values */
export const median = (values) => values.toSorted((one, other) => one - other)[values.length >> 1] ?? 0

/** @param {number[]} bytes */
export const kilobytes = (bytes) => Math.round(bytes.reduce((sum, part) => sum + part, 0) / 1000)
