import { setTimeout } from 'node:timers/promises'
import { phone } from '../phone.js'
import { steps } from '../studio/steps.js'
import { homeStands, quiet, takePhone, usedMemory } from './takePhone.js'

/** The finger moves so many pixels a second, in so many steps of so many milliseconds. */
const SPEED = 2000
const STEPS = 8
const STEP_TIME = 16
const GLIDE_TIME = 600
const [DOWN, UP] = [1, -1]
const FAR = [DOWN, DOWN, DOWN, DOWN, DOWN, DOWN, UP, UP]
/** Stays within a hundred rows: a list that rests at its end has no work to be compared with. */
const TO_AND_FRO = [DOWN, DOWN, UP, UP, DOWN, DOWN, UP, DOWN]
const PATIENCE = 30_000

/**
 * @param {import('./takePhone.js').Browser} browser
 * @param {string} address
 * @returns {Promise<import('./takePhone.js').Figures>}
 */
export async function measureScrolling(browser, address) {
  const short = await scrollList(browser, address, '一百行')
  const long = await scrollList(browser, address, '一万行')
  const home = await scrollHome(browser, address)
  const compare = (/** @type {'work' | 'memory'} */ figure, /** @type {string} */ unit) =>
    `${(long[figure] / short[figure]).toFixed(1)} times (${long[figure].toFixed(1)} and ${short[figure].toFixed(1)} ${unit})`
  const pace = (/** @type {typeof home} */ { rate, longest, work }) =>
    `${Math.round(rate)} frames a second, the longest ${Math.round(longest)} ms, ${work.toFixed(1)} ms of work each`
  return [
    ['a list of 10,000 rows scrolls at', pace(long)],
    ['its work per frame, against one of 100', compare('work', 'ms')],
    ['its script memory, against one of 100', compare('memory', 'MB')],
    ['the home stream scrolls at', pace(home)],
  ]
}

/**
 * @param {import('./takePhone.js').Browser} browser
 * @param {string} address
 * @param {string} tab One of the development page's lists.
 */
async function scrollList(browser, address, tab) {
  const taken = await takePhone(browser, ['/development', 'list'])
  await taken.page.goto(address)
  await steps.tap?.(taken.page, tab, PATIENCE)
  await quiet(taken.page)
  const frames = await scroll(taken, TO_AND_FRO)
  const memory = await usedMemory(taken.devTools)
  await taken.context.close()
  return { ...frames, memory }
}

/**
 * @param {import('./takePhone.js').Browser} browser
 * @param {string} address
 */
async function scrollHome(browser, address) {
  const taken = await takePhone(browser, ['/main'])
  await taken.page.goto(address)
  await taken.page.evaluate(homeStands)
  await quiet(taken.page, 3000)
  const frames = await scroll(taken, FAR)
  await taken.context.close()
  return frames
}

/**
 * Scrolls with a finger. The work is the processor time of the page's own thread, which
 * other programs on the machine hardly change.
 * @param {Awaited<ReturnType<typeof takePhone>>} taken
 * @param {number[]} flings
 */
async function scroll({ page, devTools }, flings) {
  const worked = async () => {
    const { metrics } = await devTools.send('Performance.getMetrics')
    return (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? Number.NaN) * 1000
  }
  await devTools.send('Performance.enable', { timeDomain: 'threadTicks' })
  const before = await worked()
  const recording = await page.evaluateHandle(recordFrames)
  for (const direction of flings) await fling(devTools, direction)
  const { gaps, scrolled } = await recording.evaluate((stop) => stop())
  const work = (await worked()) - before
  if (scrolled < 2000) throw new Error(`The list scrolled only ${scrolled} pixels`)
  const duration = gaps.reduce((sum, gap) => sum + gap)
  return { rate: (gaps.length / duration) * 1000, longest: Math.max(...gaps), work: work / gaps.length }
}

/**
 * Throws the list and lets it glide. Like a real one, the finger doesn't wait for a page that is busy.
 * @param {import('@playwright/test').CDPSession} devTools
 * @param {number} direction
 */
async function fling(devTools, direction) {
  const { width, height } = phone.viewport
  const start = Date.now()
  const touches = []
  for (let step = 0; step <= STEPS; step++) {
    const type = step === 0 ? 'touchStart' : step < STEPS ? 'touchMove' : 'touchEnd'
    const y = height / 2 + (direction * (STEPS / 2 - step) * SPEED * STEP_TIME) / 1000
    const touchPoints = step < STEPS ? [{ x: width / 2, y }] : []
    touches.push(
      devTools.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp: (start + step * STEP_TIME) / 1000 }),
    )
    await setTimeout(STEP_TIME)
  }
  await Promise.all([...touches, setTimeout(GLIDE_TIME)])
}

/** Runs in the page: answers the function that ends the recording. */
function recordFrames() {
  /** @type {number[]} */
  const times = []
  let next = requestAnimationFrame(function note(time) {
    times.push(time)
    next = requestAnimationFrame(note)
  })
  return () => {
    cancelAnimationFrame(next)
    return {
      gaps: times.slice(1).map((time, index) => time - (times[index] ?? 0)),
      scrolled: Math.max(...[...document.querySelectorAll('.scroll-y')].map((area) => area.scrollTop)),
    }
  }
}
