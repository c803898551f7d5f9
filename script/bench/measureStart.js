import { homeStands, kilobytes, median, quiet, shellStands, takeNewPhone, takePhone } from './takePhone.js'

const RUNS = 3
/** 150 ms and 1.6 Mbit/s. */
const SLOW_LINE = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 94_000 }

/**
 * @param {import('./takePhone.js').Browser} browser
 * @param {string} address
 * @returns {Promise<import('./takePhone.js').Figures>}
 */
export async function measureStart(browser, address) {
  const toShell = []
  const visits = []
  for (let run = 0; run < RUNS; run++) {
    toShell.push(await timeToShell(browser, address))
    visits.push(await visit(browser, address, run))
  }
  const second = visits.find(({ requests }) => requests)
  return [
    ['time to the shell, without the start page', `${Math.round(median(toShell))} ms`],
    [
      'slow connection, until the first home page stands',
      `${(median(visits.map(({ time }) => time)) / 1000).toFixed(1)} s`,
    ],
    ['pictures asked for until then', `${median(visits.map(({ pictures }) => pictures))} kB`],
    ['requests on a second visit', `${second?.requests}`],
  ]
}

/**
 * @param {import('./takePhone.js').Browser} browser
 * @param {string} address
 */
async function timeToShell(browser, address) {
  const { context, page } = await takePhone(browser, ['/main'])
  await page.goto(address)
  const time = await page.evaluate(shellStands)
  await context.close()
  return time
}

/**
 * A new user consents at once and waits until the advert is over, which is another one in each run. In the first run they
 * also come a second time.
 * @param {import('./takePhone.js').Browser} browser
 * @param {string} address
 * @param {number} run
 */
async function visit(browser, address, run) {
  const { context, page, devTools } = await takeNewPhone(browser)
  await page.addInitScript((lot) => Object.assign(Math, { random: () => lot }), (run + 0.5) / RUNS)
  await page.addInitScript(consentAtOnce)
  const traffic = await watchTraffic(devTools)
  await devTools.send('Network.emulateNetworkConditions', SLOW_LINE)

  await page.goto(address, { waitUntil: 'commit' })
  const time = await page.evaluate(homeStands)
  const asked = [...traffic.values()]
  await devTools.send('Network.emulateNetworkConditions', { ...SLOW_LINE, downloadThroughput: -1 })
  await quiet(page)
  const pictures = kilobytes(asked.flatMap(({ isPicture, bytes }) => (isPicture ? bytes : [])))

  let requests = 0
  if (run === 0) {
    await quiet(page, 3000)
    await page.goto('about:blank')
    traffic.clear()
    await page.goto(address, { waitUntil: 'commit' })
    await page.evaluate(homeStands)
    await quiet(page)
    requests = [...traffic.values()].filter(({ bytes }) => bytes > 0).length
  }
  await context.close()
  return { time, pictures, requests }
}

/**
 * What was asked for so far. A request has its bytes once it is answered, and none when the browser's cache did that.
 * @param {import('@playwright/test').CDPSession} devTools
 */
async function watchTraffic(devTools) {
  /** @type {Map<string, { isPicture: boolean, bytes: number }>} */
  const traffic = new Map()
  devTools.on('Network.requestWillBeSent', ({ requestId, request }) => {
    traffic.set(requestId, { isPicture: /\.(webp|png|svg)$/.test(request.url), bytes: 0 })
  })
  devTools.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    const request = traffic.get(requestId)
    if (request) request.bytes = encodedDataLength
  })
  await devTools.send('Network.enable')
  return traffic
}

/** Runs in the page. */
function consentAtOnce() {
  const dialogs = new MutationObserver(() => {
    const agree = [...document.querySelectorAll('button')].find((button) => button.textContent.trim() === '同意')
    if (!agree) return
    dialogs.disconnect()
    document.querySelector('label')?.click()
    agree.click()
  })
  if (location.host && !localStorage.getItem('isShowMainPermissionDialog'))
    dialogs.observe(document, { childList: true, subtree: true })
}
