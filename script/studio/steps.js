const TIMEOUT_MS = 3000

const CONTROLS = /** @type {const} */ ([
  'button',
  'link',
  'tab',
  'checkbox',
  'radio',
  'switch',
  'option',
  'menuitem',
  'textbox',
])

/** @typedef {import('@playwright/test').Page} Page */

/**
 * What can be done on a page. A step waits for what it needs, and may return a note for the reader.
 * @type {Record<string, (page: Page, value: string, timeout?: number) => Promise<unknown>>}
 */
export const steps = {
  async tap(page, name, timeout = TIMEOUT_MS) {
    const { found, place } = await findControl(page, name, timeout)
    const hasTouch = await page.evaluate(() => navigator.maxTouchPoints > 0)
    await found[hasTouch ? 'tap' : 'click']({ timeout })
    return place === 2 ? `note: "${name}" is no button or link, so a screen reader can't tap it` : ''
  },

  async fill(page, value, timeout = TIMEOUT_MS) {
    const [name = '', words = ''] = value.split(/=(.*)/s)
    const fields = page.locator('input, textarea, [contenteditable]')
    const { found } = await firstOf(
      page,
      name,
      [page.getByLabel(name).and(fields), page.getByPlaceholder(name)],
      timeout,
    )
    await found.fill(words, { timeout })
  },

  async scroll(page, distance) {
    const end = Date.now() + TIMEOUT_MS
    while (!(await page.evaluate(scrollPage, distance === 'end' ? 1e6 : Number(distance)))) {
      if (Date.now() > end) throw new Error('nothing can be scrolled')
      await page.waitForTimeout(50)
    }
  },

  wait: (page, value) =>
    Number(value) ? page.waitForTimeout(Number(value)) : page.getByText(value).first().waitFor({ timeout: 30_000 }),

  back: (page) => page.evaluate(() => history.back()),
}

/**
 * Finds what a tap on that name hits: a control with that name, else the text itself.
 * @param {Page} page
 * @param {string} name
 */
export function findControl(page, name, timeout = TIMEOUT_MS) {
  const controls = (/** @type {boolean} */ exact) =>
    CONTROLS.map((role) => page.getByRole(role, { name, exact })).reduce((all, more) => all.or(more))
  return firstOf(page, name, [controls(true), controls(false), page.getByText(name)], timeout)
}

/**
 * The first thing that can be seen and reached, from the first way of looking that finds any.
 * @param {Page} page
 * @param {string} name
 * @param {import('@playwright/test').Locator[]} ways
 * @param {number} timeout
 */
async function firstOf(page, name, ways, timeout) {
  // What lies under another page or a sheet turns inert only after that one's first frames. The prepared home page waits
  // above the start page, but can't be seen.
  const reachable = page.locator(
    ':not([inert], [inert] *, section.entry:has(~ section.entry:not(.leaving, .prepared)) *)',
  )
  async function look() {
    for (const [place, way] of ways.entries()) {
      const found = way.and(reachable).filter({ visible: true }).first()
      if (await found.count()) return { found, place }
    }
    return undefined
  }
  const end = Date.now() + timeout
  let lastPlace = -1
  while (Date.now() < end) {
    const match = await look()
    // While a dialog appears, its "不保存" may be found before its "保存". So only the first way is trusted at once.
    if (match && (match.place === 0 || match.place === lastPlace)) return match
    lastPlace = match?.place ?? -1
    await page.waitForTimeout(50)
  }
  throw new Error(`nothing to tap or fill is called "${name}"`)
}

/**
 * Runs in the page: scrolls what lies under its middle, if anything there can.
 * @param {number} distance
 */
function scrollPage(distance) {
  let part = document.elementFromPoint(innerWidth / 2, innerHeight / 2)
  while (part && !(part.scrollHeight > part.clientHeight && /auto|scroll/.test(getComputedStyle(part).overflowY))) {
    part = part.parentElement
  }
  part?.scrollBy({ top: distance, behavior: 'instant' })
  return part !== null
}
