import { readFileSync } from 'node:fs'
import { chromium } from '@playwright/test'
import { needBrowser } from '../browser.js'
import { quiet, takeOwnPhone, usedMemory } from './takePhone.js'
import { returnHome, walk } from './walk.js'
import { ways } from './ways.js'

const ROUNDS = 10
/** The start page replaces the shell, and the shell can't be closed. */
const LEFT_OUT = ['/splash', '/main']
/** For hours the engine goes on compiling what it has run often, which would hide what the app holds. */
const COMPILE_NOTHING = '--js-flags=--no-sparkplug --no-maglev --no-opt'

/** @typedef {import('@playwright/test').JSHandle<Map<string, unknown>>} Pages Each with what it is opened with. */

/**
 * Opens and closes every page, round after round, in a browser of its own. From the second round on, the app must not hold
 * more and more.
 * @param {unknown} _ The browser of the other measures.
 * @param {string} address
 * @returns {Promise<import('./takePhone.js').Figures>}
 */
export async function measureLeaks(_, address) {
  const browser = await chromium.launch({ executablePath: needBrowser(), args: [COMPILE_NOTHING] })
  const { page, devTools } = await takeOwnPhone(browser, address)
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  await page.emulateMedia({ reducedMotion: 'reduce' })
  let sockets = 0
  page.on('websocket', (socket) => {
    sockets++
    socket.on('close', () => sockets--)
  })

  const pages = await findArguments(page)
  const names = [...readFileSync('src/route/routes.ts', 'utf8').matchAll(/^ {2}'(\/[^']+)':/gm)]
    .map(([, name = '']) => name)
    .filter((name) => !LEFT_OUT.includes(name))
  const rounds = []
  /** @type {string[]} */
  let failed = []
  for (let round = 0; round < ROUNDS; round++) {
    failed = await pages.evaluate(openAndCloseAll, names)
    await quiet(page, 4000)
    const megabytes = Number((await usedMemory(devTools)).toFixed(1))
    const { nodes, jsEventListeners } = await devTools.send('Memory.getDOMCounters')
    rounds.push({
      megabytes,
      nodes,
      listeners: jsEventListeners,
      sockets,
      players: await countPlayers(devTools),
    })
  }
  await browser.close()

  const kinds = /** @type {const} */ (['megabytes', 'nodes', 'listeners', 'sockets', 'players'])
  const opened = `${names.length - failed.length} of ${names.length}${failed.map((name) => `, not ${name}`).join('')}`
  /** @type {import('./takePhone.js').Figures} */
  const figures = [[`pages opened and closed ${ROUNDS} times`, opened]]
  for (const kind of kinds) figures.push([`${kind} after each round`, rounds.map((round) => round[kind]).join(' ')])
  return figures
}

/**
 * Goes to each page that needs an argument as a user would, and keeps the arguments.
 * @param {import('@playwright/test').Page} page
 * @returns {Promise<Pages>}
 */
async function findArguments(page) {
  /** @type {Pages} */
  const pages = await page.evaluateHandle(() => new Map())
  for (const way of ways) {
    await walk(page, way)
    if (way.length > 2) await quiet(page, 700)
    await pages.evaluate((pages) => {
      for (const { name, argument } of window.mucheng?.navigator.entries.value ?? []) pages.set(name, argument)
    })
    await returnHome(page)
  }
  return pages
}

/**
 * Runs in the page: returns the names of those that failed to open.
 * @param {Map<string, unknown>} pages
 * @param {string[]} names
 */
async function openAndCloseAll(pages, names) {
  const navigator = window.mucheng?.navigator
  if (!navigator) throw new Error('The app has no handle')
  const pause = () => new Promise((resolve) => setTimeout(resolve, 30))
  let asked = 0
  const fetch = window.fetch
  window.fetch = (...request) => {
    asked++
    return fetch(...request).finally(() => asked--)
  }

  const failed = []
  for (const name of names) {
    void navigator.openUntyped(name, pages.get(name))
    const entry = navigator.topPage
    const isComing = () =>
      entry?.isOpen && !entry.hasFailed.value && (!entry.component.value || entry.phase.value === 'entering')
    do await pause()
    while (isComing() || asked > 0)
    await pause()
    if (entry?.name !== name || !entry.isOpen || entry.hasFailed.value) failed.push(name)
    navigator.backToShell()
    while (navigator.entries.value.length > 1) await pause()
  }
  window.fetch = fetch
  return failed
}

/**
 * Counts the video players, also those that are no longer in the document.
 * @param {import('@playwright/test').CDPSession} devTools
 */
async function countPlayers(devTools) {
  const objectGroup = 'players'
  const { result } = await devTools.send('Runtime.evaluate', { expression: 'HTMLVideoElement.prototype', objectGroup })
  const { objects } = await devTools.send('Runtime.queryObjects', {
    prototypeObjectId: result.objectId ?? '',
    objectGroup,
  })
  const count = { objectId: objects.objectId, functionDeclaration: 'function () { return this.length }' }
  const { result: length } = await devTools.send('Runtime.callFunctionOn', count)
  await devTools.send('Runtime.releaseObjectGroup', { objectGroup })
  return Number(length.value)
}
