import { setTimeout } from 'node:timers/promises'
import { phone } from '../phone.js'
import { homeStands, quiet, takeOwnPhone, takePhone, usedMemory } from './takePhone.js'
import { returnHome, tap, walk } from './walk.js'
import { LETTERS, TO_HOTELS } from './ways.js'

/** Pixels a second. */
const SPEED = 2000
const STEPS = 8
const STEP_MS = 16
const GLIDE_MS = 600
/** Pixels that a fling must move the screen, or the measurement fails. */
const MIN_DISTANCE = 200
const [DOWN, UP] = [1, -1]
const FAR = [DOWN, DOWN, DOWN, DOWN, DOWN, DOWN, UP, UP]
/** Stays within a hundred rows: a list that rests at its end has no work to be compared with. */
const TO_AND_FRO = [DOWN, DOWN, UP, UP, DOWN, DOWN, UP, DOWN]
const UP_AND_DOWN = [DOWN, UP, DOWN, UP, DOWN, UP, DOWN, UP]
/** Seen from afar, the map has no room to be dragged: 定位 closes in on this. */
const ON_THE_ISLAND = { latitude: 7.8945, longitude: 98.3395 }

/** @type {[name: string, way: import('./walk.js').Way, flings: number[]][]} */
const HEAVY_SCREENS = [
  ["a tour's page scrolls at", ['/packageInfo', 1], TO_AND_FRO],
  ['the 120 hotels of a city scroll at', TO_HOTELS, FAR],
  ['the orders scroll at', ['/reserve/orderList'], FAR],
  ['1,000 letters scroll at', LETTERS, FAR.map((direction) => -direction)],
  ['the map is dragged at', ['/home/newMap', undefined, '定位'], UP_AND_DOWN],
  ['videos are swiped at', ['/main', undefined, '视频'], FAR],
]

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
 * @returns {Promise<import('./takePhone.js').Figures>}
 */
export async function measureHeavyScreens(browser, address) {
  const taken = await takeOwnPhone(browser, address)
  await taken.page.evaluate(storeLetters, 1000)
  await taken.context.grantPermissions(['geolocation'])
  await taken.context.setGeolocation(ON_THE_ISLAND)
  /** @type {import('./takePhone.js').Figures} */
  const figures = []
  for (const [name, way, flings] of HEAVY_SCREENS) {
    await walk(taken.page, way)
    await quiet(taken.page, 2000)
    figures.push([name, pace(await scroll(taken, flings))])
    await returnHome(taken.page)
  }
  await taken.context.close()
  return figures
}

/** @param {Awaited<ReturnType<typeof scroll>>} frames */
const pace = ({ rate, longest, work }) =>
  `${Math.round(rate)} frames a second, the longest ${Math.round(longest)} ms, ${work.toFixed(1)} ms of work each`

/**
 * Runs in the page: stores a long exchange of letters between the first two seeded accounts.
 * @param {number} count
 */
function storeLetters(count) {
  const letters = Array.from({ length: count }, (_, index) => {
    const [from_id, to_id] = index % 3 ? [1, 2] : [2, 1]
    const content = '明早八点在码头见，记得带防晒。'.repeat(1 + (index % 4))
    return {
      mark: `bench${index}`,
      time: Date.now() - count + index,
      status: 3,
      type: 1,
      content,
      from_type: 1,
      from_id,
      to_type: 1,
      to_id,
    }
  })
  localStorage.setItem('sharedKey_user_2', JSON.stringify(letters))
}

/**
 * @param {import('./takePhone.js').Browser} browser
 * @param {string} address
 * @param {string} tab One of the development page's lists.
 */
async function scrollList(browser, address, tab) {
  const taken = await takePhone(browser, ['/development', 'longList'])
  await taken.page.goto(address)
  await tap(taken.page, tab)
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
  const { gaps, moved } = await recording.evaluate((stop) => stop())
  const work = (await worked()) - before
  if (moved < flings.length * MIN_DISTANCE) throw new Error(`${await topPage(page)} moved only ${moved} pixels`)
  const duration = gaps.reduce((sum, gap) => sum + gap)
  return { rate: (gaps.length / duration) * 1000, longest: Math.max(...gaps), work: work / gaps.length }
}

/** @param {import('@playwright/test').Page} page */
const topPage = (page) => page.evaluate(() => window.mucheng?.navigator.topPage?.name)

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
    const y = height / 2 + (direction * (STEPS / 2 - step) * SPEED * STEP_MS) / 1000
    const touchPoints = step < STEPS ? [{ x: width / 2, y }] : []
    touches.push(
      devTools.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp: (start + step * STEP_MS) / 1000 }),
    )
    await setTimeout(STEP_MS)
  }
  await Promise.all([...touches, setTimeout(GLIDE_MS)])
}

/** Runs in the page: returns the function that ends the recording. */
function recordFrames() {
  /** @type {number[]} */
  const times = []
  let next = requestAnimationFrame(function note(time) {
    times.push(time)
    next = requestAnimationFrame(note)
  })

  // How far a touch has scrolled the page is measured only when the next one begins: in between it would slow the page.
  let moved = 0
  let sinceTouch = () => 0
  /** @param {TouchEvent} touch */
  function noteWay({ target }) {
    moved += sinceTouch()
    const places = () => {
      const map = document.querySelector('.leaflet-map-pane')
      return [map?.getBoundingClientRect().top ?? 0, ...areas.map((area) => area.scrollTop)]
    }
    /** @type {Element[]} */
    const areas = []
    for (let part = target; part instanceof Element; part = part.parentElement) areas.push(part)
    const before = places()
    sinceTouch = () => Math.max(...places().map((place, index) => Math.abs(place - (before[index] ?? 0))))
  }
  addEventListener('touchstart', noteWay, { capture: true, passive: true })

  return () => {
    cancelAnimationFrame(next)
    removeEventListener('touchstart', noteWay, { capture: true })
    return { gaps: times.slice(1).map((time, index) => time - (times[index] ?? 0)), moved: moved + sinceTouch() }
  }
}
