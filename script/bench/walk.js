import { findControl } from '../studio/steps.js'
import { quiet } from './takePhone.js'

const TIMEOUT_MS = 30_000

/** @typedef {string | RegExp} Tap The name of what is tapped, or a pattern for the name of a button. */
/** @typedef {[page: string, argument?: unknown, ...taps: Tap[]]} Way */

/**
 * @param {import('@playwright/test').Page} page
 * @param {Tap} name
 */
export async function tap(page, name) {
  const part = await find(page, name)
  await part.tap({ timeout: TIMEOUT_MS })
}

/**
 * The first thing within reach that bears the name.
 * @param {import('@playwright/test').Page} page
 * @param {Tap} name
 */
export async function find(page, name) {
  if (typeof name === 'string') return (await findControl(page, name, TIMEOUT_MS)).found
  const reachable = page.locator(':not([inert] *)')
  return page.getByRole('button', { name, disabled: false }).and(reachable).filter({ visible: true }).first()
}

/**
 * Opens a page and taps on from there.
 * @param {import('@playwright/test').Page} page
 * @param {Way} way
 */
export async function walk(page, [name, argument, ...taps]) {
  await page.evaluate(({ name, argument }) => void window.mucheng?.navigator.openUntyped(name, argument), {
    name,
    argument,
  })
  for (const step of taps) {
    await quiet(page, 500)
    await tap(page, step)
  }
}

/** @param {import('@playwright/test').Page} page */
export async function returnHome(page) {
  await page.evaluate(() => window.mucheng?.navigator.backToShell())
  await page.waitForFunction(() => window.mucheng?.navigator.entries.value.length === 1)
  // The tab 首页 reads 顶部 while the home page is scrolled down, and leads back to its top.
  await tap(page, /^(首页|顶部)$/)
}
