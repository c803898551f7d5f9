import { steps } from '../studio/steps.js'
import { homeStands, median, quiet, takePhone } from './takePhone.js'

const TAPS = ['社区', '视频', '我的', '首页', '客服']
const RUNS = 3
const PATIENCE = 30_000

/**
 * Taps through the shell for the first time, when each tab has yet to be built.
 * @param {import('./takePhone.js').Browser} browser
 * @param {string} address
 * @returns {Promise<import('./takePhone.js').Figures>}
 */
export async function measureTaps(browser, address) {
  /** @type {number[][][]} */
  const runs = []
  for (let run = 0; run < RUNS; run++) runs.push(await tapThrough(browser, address))
  const longest = (/** @type {number} */ frame) => {
    const times = TAPS.map((_, tap) => Math.round(median(runs.map((run) => run[tap]?.[frame] ?? Number.NaN))))
    return `${Math.max(...times)} ms, on ${TAPS[times.indexOf(Math.max(...times))]}`
  }
  return [
    ['the longest tap in the shell, until its first frame', longest(0)],
    ['until its third, when a new tab stands as well', longest(2)],
  ]
}

/**
 * @param {import('./takePhone.js').Browser} browser
 * @param {string} address
 */
async function tapThrough(browser, address) {
  const { context, page } = await takePhone(browser, ['/main'])
  await page.goto(address)
  await page.evaluate(homeStands)
  await quiet(page)
  const times = []
  for (const name of TAPS) {
    const tap = await page.evaluateHandle(timeNextTap)
    await steps.tap?.(page, name, PATIENCE)
    times.push(await tap.evaluate(({ frames }) => frames))
    await page.waitForTimeout(500)
  }
  await context.close()
  return times
}

/** Runs in the page: tells how long after the next tap each of three frames was drawn. */
function timeNextTap() {
  const drawn = () =>
    new Promise((resolve) =>
      requestAnimationFrame(() => {
        // A message arrives after the frame was drawn.
        const { port1, port2 } = new MessageChannel()
        port1.onmessage = resolve
        port2.postMessage('')
      }),
    )
  /** @type {Promise<Event>} */
  const tapped = new Promise((resolve) => addEventListener('click', resolve, { capture: true, once: true }))
  const frames = tapped.then(async ({ timeStamp }) => {
    const times = []
    while (times.length < 3) times.push(await drawn().then(() => performance.now() - timeStamp))
    return times
  })
  return { frames }
}
