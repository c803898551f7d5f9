import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'
import { answerNothing, homeStands, kilobytes, quiet, takePhone } from './takePhone.js'

/** Kilobytes of compressed script that the first screen may need. */
const ALLOWED = 120
/** The same for the further code that one page needs. */
const ALLOWED_PAGE = 60
/** Code shared by all pages, and libraries loaded only on use. */
const NOT_COUNTED = /^(index|consent|shell|shared|rolldown-runtime|pinyin|sqlite3?(\.worker)?)-/

/**
 * The code that the app loads on its way through the start page to the shell, and what it fetches ahead after that.
 * @param {import('./takePhone.js').Browser} browser
 * @param {string} address
 * @param {string} folder Of the built app.
 * @returns {Promise<import('./takePhone.js').Figures>}
 */
export async function measureCode(browser, address, folder) {
  const needed = await loadedFiles(browser, address, { idles: false })
  const all = await loadedFiles(browser, address, { idles: true })
  const ahead = all.filter(({ url }) => !needed.some((file) => file.url === url))
  const weigh = (/** @type {typeof all} */ files) => kilobytes(files.map(({ bytes }) => bytes))

  const script = weigh(needed.filter(({ type }) => type === 'script'))
  const style = weigh(needed.filter(({ type }) => type === 'stylesheet'))
  const { heaviest, shared } = weighPages(join(folder, 'assets'))
  return [
    ['script until the shell stands', within(ALLOWED, script)],
    ['style until the shell stands', `${style} kB`],
    ['files of both', `${needed.length}`],
    ['code fetched ahead', `${ahead.length} files, ${weigh(ahead)} kB`],
    ['script that the features share', `${shared} kB`],
    ['script of the heaviest page, beyond that', `${within(ALLOWED_PAGE, heaviest.size)}, ${heaviest.name}`],
  ]
}

/**
 * @param {number} allowed
 * @param {number} size
 */
function within(allowed, size) {
  if (size <= allowed) return `${size} kB`
  process.exitCode = 1
  return `${size} kB, more than the ${allowed} allowed`
}

/**
 * Measures each code file together with its static imports.
 * @param {string} assets
 */
function weighPages(assets) {
  const files = readdirSync(assets).filter((file) => file.endsWith('.js'))
  const code = (/** @type {string} */ file) => readFileSync(join(assets, file), 'utf8')
  const weigh = (/** @type {string[]} */ some) => kilobytes(some.map((file) => gzipSync(code(file)).length))

  let heaviest = { name: '', size: 0 }
  for (const file of files.filter((file) => !NOT_COUNTED.test(file))) {
    const needed = new Set([file])
    for (const one of needed) {
      for (const [, other = ''] of code(one).matchAll(/(?:from|import)"\.\/([^"]+)"/g))
        if (!NOT_COUNTED.test(other)) needed.add(other)
    }
    const size = weigh([...needed])
    if (size > heaviest.size) heaviest = { name: file.replace(/-.{8}\.js$/, ''), size }
  }
  return { heaviest, shared: weigh(files.filter((file) => file.startsWith('shared-'))) }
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
