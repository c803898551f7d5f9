import { homeStands, median, quiet, takeOwnPhone, takePhone } from './takePhone.js'
import { find, returnHome } from './walk.js'

const TAPS = ['社区', '视频', '我的', '首页', '客服']
const RUNS = 3

/**
 * What people tap on their way through the app, each time from the home page on. A tap is timed if it says what it opens.
 * @type {(import('./walk.js').Tap | [tap: import('./walk.js').Tap, opens: string])[][]}
 */
const ROADS = [
  ['我的', ['我的订单', 'the orders'], [/^套餐/, 'an order']],
  [
    [/^酒店$/, 'the hotels'],
    ['搜索酒店', 'the hotels found'],
    [/\d星 ?\(/, 'a hotel'],
  ],
  [/^酒店$/, '国内·港澳台', ['成都', "the hotels' cities"]],
  [
    ['机票', 'the flights'],
    ['出发城市', "the flights' cities"],
  ],
  [
    [/一日游.*￥/, 'a tour'],
    ['全部日期', 'its price calendar'],
    /^\d{4}-\d\d-\d\d.*￥/,
    ['立即预定', 'its order form'],
    ['优惠券', 'the coupons'],
  ],
]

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
    times.push(await timeTap(page, name))
    await page.waitForTimeout(500)
  }
  await context.close()
  return times
}

/**
 * Taps along the `ROADS`, where each page opens for the first time.
 * @param {import('./takePhone.js').Browser} browser
 * @param {string} address
 * @returns {Promise<import('./takePhone.js').Figures>}
 */
export async function measureRoad(browser, address) {
  /** @type {Map<string, number[]>} */
  const times = new Map()
  for (let run = 0; run < RUNS; run++) {
    const { context, page } = await takeOwnPhone(browser, address)
    for (const road of ROADS) {
      for (const step of road) {
        const [name, opens] = Array.isArray(step) ? step : [step]
        const [first = Number.NaN] = await timeTap(page, name)
        if (opens) times.set(opens, [...(times.get(opens) ?? []), first])
        await quiet(page, 1000)
      }
      await returnHome(page)
      await quiet(page, 1000)
    }
    await context.close()
  }
  return [...times].map(([opens, all]) => [`first frame after the tap on ${opens}`, `${Math.round(median(all))} ms`])
}

/**
 * @param {import('@playwright/test').Page} page
 * @param {import('./walk.js').Tap} name
 */
async function timeTap(page, name) {
  // Scrolling to it is no part of the tap, nor is what the page builds on the way.
  const part = await find(page, name)
  await part.scrollIntoViewIfNeeded()
  await quiet(page, 500)
  const timer = await page.evaluateHandle(timeNextTap)
  await part.tap()
  return timer.evaluate(({ frames }) => frames)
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
