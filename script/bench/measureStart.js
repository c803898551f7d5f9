import { gzipSync } from 'node:zlib'
import { changeAnswers } from '../studio/changeAnswers.js'
import { median, shellStands, takePhone } from './takePhone.js'

/** Kilobytes of compressed script that the first screen may need. */
const ALLOWED = 120
const RUNS = 5

/**
 * @param {import('@playwright/test').Browser} browser
 * @param {string} address
 */
export async function measureStart(browser, address) {
  const { script, stylesheet } = await weigh(browser, address)
  const times = []
  for (let run = 0; run < RUNS; run++) {
    const { context, page } = await takePhone(browser, ['/main'])
    await page.goto(address)
    times.push(await page.evaluate(shellStands))
    await context.close()
  }
  const isTooMuch = script > ALLOWED
  if (isTooMuch) process.exitCode = 1
  return [
    ['script until the shell stands', `${script} kB${isTooMuch ? `, more than the ${ALLOWED} allowed` : ''}`],
    ['style until the shell stands', `${stylesheet} kB`],
    ['time to the shell', `${Math.round(median(times))} ms`],
  ]
}

/**
 * What the app loads on its way through the start page, without an advert, to the shell.
 * @param {import('@playwright/test').Browser} browser
 * @param {string} address
 */
async function weigh(browser, address) {
  const { context, page } = await takePhone(browser)
  await changeAnswers(context, [{ kind: 'answer', path: '/advert/list', data: [] }])
  // The pages that the app fetches ahead while it idles don't count.
  await page.addInitScript(() => {
    window.requestIdleCallback = () => 0
  })
  /** @type {Promise<[string, number]>[]} */
  const parts = []
  page.on('response', (response) => {
    const type = response.request().resourceType()
    parts.push(
      response.body().then(
        (body) => [type, gzipSync(body).length],
        () => [type, 0],
      ),
    )
  })
  await page.goto(address)
  await page.evaluate(shellStands)
  const weights = { script: 0, stylesheet: 0 }
  for (const [type, bytes] of await Promise.all(parts))
    if (type in weights) weights[/** @type {'script'} */ (type)] += bytes
  await context.close()
  return { script: Math.round(weights.script / 1000), stylesheet: Math.round(weights.stylesheet / 1000) }
}
