import { median, shellStands, takePhone, usedMemory } from './takePhone.js'

const TIMES = 50
const RUNS = 9

/**
 * @param {import('./takePhone.js').Browser} browser
 * @param {string} address
 * @returns {Promise<import('./takePhone.js').Figures>}
 */
export async function measurePages(browser, address) {
  const { context, page, devTools } = await takePhone(browser, ['/main'])
  await page.goto(address)
  await page.evaluate(shellStands)
  await page.evaluate(openAndClose, 3)
  const { opening, closing } = await page.evaluate(openAndClose, RUNS)

  await page.emulateMedia({ reducedMotion: 'reduce' })
  const before = await usedMemory(devTools)
  await page.evaluate(openAndClose, TIMES)
  const after = await usedMemory(devTools)
  await context.close()

  return [
    ['first frame of a page that opens', `${Math.round(median(opening))} ms`],
    ['first frame after it closes', `${Math.round(median(closing))} ms`],
    [
      `memory after a page was opened and closed ${TIMES} times`,
      `${after.toFixed(1)} MB, ${(after - before).toFixed(1)} more`,
    ],
  ]
}

/**
 * Runs in the page: opens a page with a list and closes it again, and tells how long the first frame of each took.
 * @param {number} times
 */
async function openAndClose(times) {
  const navigator = window.mucheng?.navigator
  if (!navigator) throw new Error('The app has no handle')
  const opening = []
  const closing = []
  for (let time = 0; time < times; time++) {
    opening.push(await firstFrame(() => navigator.open('/development', 'longList')))
    const entry = navigator.entries.value.at(-1)
    await until(() => entry?.phase.value === 'entered')
    closing.push(await firstFrame(() => entry?.close()))
    await until(() => navigator.entries.value.length === 1)
  }
  return { opening, closing }

  /** @param {() => unknown} act */
  async function firstFrame(act) {
    const start = performance.now()
    act()
    await new Promise((resolve) => requestAnimationFrame(resolve))
    // A message arrives after the frame was drawn.
    const { port1, port2 } = new MessageChannel()
    await new Promise((resolve) => {
      port1.onmessage = resolve
      port2.postMessage('')
    })
    return performance.now() - start
  }

  /** @param {() => boolean} holds */
  async function until(holds) {
    const end = performance.now() + 10_000
    while (!holds()) {
      if (performance.now() > end) throw new Error(`Waited in vain for ${holds}`)
      await new Promise((resolve) => requestAnimationFrame(resolve))
    }
  }
}
