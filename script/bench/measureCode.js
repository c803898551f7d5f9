import { gzipSync } from 'node:zlib'
import { answerNothing, homeStands, kilobytes, quiet, takePhone } from './takePhone.js'

/** Kilobytes of compressed script that the first screen may need. */
const ALLOWED = 120

/**
 * The code that the app loads on its way through the start page to the shell, and what it fetches ahead after that.
 * @param {import('./takePhone.js').Browser} browser
 * @param {string} address
 * @returns {Promise<import('./takePhone.js').Figures>}
 */
export async function measureCode(browser, address) {
  const needed = await loadedFiles(browser, address, { idles: false })
  const all = await loadedFiles(browser, address, { idles: true })
  const ahead = all.filter(({ url }) => !needed.some((file) => file.url === url))
  const weigh = (/** @type {typeof all} */ files) => kilobytes(files.map(({ bytes }) => bytes))

  const script = weigh(needed.filter(({ type }) => type === 'script'))
  const style = weigh(needed.filter(({ type }) => type === 'stylesheet'))
  const isTooMuch = script > ALLOWED
  if (isTooMuch) process.exitCode = 1
  return [
    ['script until the shell stands', `${script} kB${isTooMuch ? `, more than the ${ALLOWED} allowed` : ''}`],
    ['style until the shell stands', `${style} kB`],
    ['files of both', `${needed.length}`],
    ['code fetched ahead', `${ahead.length} files, ${weigh(ahead)} kB`],
  ]
}

/**
 * @param {import('./takePhone.js').Browser} browser
 * @param {string} address
 * @param {{ idles: boolean }} options An app that never idles fetches nothing ahead.
 */
async function loadedFiles(browser, address, { idles }) {
  const { context, page } = await takePhone(browser)
  await answerNothing(page, /position=appStart/)
  if (!idles) await page.addInitScript(() => Object.assign(window, { requestIdleCallback: () => 0 }))
  /** @type {Promise<{ url: string, type: string, bytes: number }>[]} */
  const files = []
  page.on('response', (response) => {
    const type = response.request().resourceType()
    if (type !== 'script' && type !== 'stylesheet') return
    files.push(response.body().then((body) => ({ url: response.url(), type, bytes: gzipSync(body).length })))
  })
  await page.goto(address)
  await page.evaluate(homeStands)
  if (idles) await quiet(page, 3000)
  const loaded = await Promise.all(files)
  await context.close()
  return loaded
}
