import { phone } from '../phone.js'
import { steps } from '../studio/steps.js'
import { takePhone } from './takePhone.js'

const SPEED = 2000
const DISTANCE = 12_000

/**
 * Flings through the development page's list of 1,000 cards.
 * @param {import('@playwright/test').Browser} browser
 * @param {string} address
 */
export async function measureList(browser, address) {
  const { context, page, devTools } = await takePhone(browser, ['/development', 'list'])
  await page.goto(address)
  await steps.tap?.(page, '一千行')
  await page.waitForTimeout(1000)

  const frames = page.evaluate(countFrames, (DISTANCE / SPEED) * 1000)
  const { width, height } = phone.viewport
  await devTools.send('Input.synthesizeScrollGesture', {
    x: width / 2,
    y: height / 2,
    yDistance: -DISTANCE,
    speed: SPEED,
    gestureSourceType: 'mouse',
  })
  const { rate, longest } = await frames
  const scrolled = await page.evaluate(() =>
    Math.max(...[...document.querySelectorAll('*')].map((part) => part.scrollTop)),
  )
  if (scrolled < DISTANCE / 2) throw new Error(`The list scrolled only ${scrolled} pixels`)
  await context.close()
  return [
    [
      'a list of 1,000 cards scrolls at',
      `${Math.round(rate)} frames a second, the longest took ${Math.round(longest)} ms`,
    ],
  ]
}

/**
 * Runs in the page.
 * @param {number} duration
 */
async function countFrames(duration) {
  const times = [performance.now()]
  while (performance.now() - (times[0] ?? 0) < duration) {
    await new Promise((resolve) => requestAnimationFrame(resolve))
    times.push(performance.now())
  }
  const gaps = times.slice(1).map((time, index) => time - (times[index] ?? 0))
  return { rate: (gaps.length / duration) * 1000, longest: Math.max(...gaps) }
}
