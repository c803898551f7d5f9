import { changeAnswers, concerns } from './changeAnswers.js'
import { log } from './findStudio.js'
import { listen } from './report.js'
import { watchLoading } from './settle.js'
import { steps } from './steps.js'
import { takePicture } from './takePicture.js'

const PASSWORD = 'Mucheng@123'

/** @typedef {import('./readOptions.js').Options} Options */

/**
 * Opens the wanted page, carries out the steps and saves the picture; returns the report.
 * @param {import('@playwright/test').Page} page
 * @param {import('./devServer.js').DevServer} server
 * @param {Options} options
 */
export async function look(page, server, options) {
  const address = options.server ?? server.address
  await changeAnswers(page.context(), options.answers)
  const slowed = options.answers.filter(({ kind }) => kind === 'slow')
  const settled = watchLoading(page, (url) => slowed.some((answer) => concerns(answer, url)))
  const tell = listen(page)

  await page.addInitScript(prepare, await describeStart(options, address))
  const before = server.repackings()
  await page.goto(address)
  await settled()
  if (server.repackings() > before) {
    await page.reload()
    await settled()
  }

  /** @type {unknown[]} */
  const notes = []
  const problem = await carryOut().catch((/** @type {Error} */ error) => error.message)
  await takePicture(page, options, settled)
  const report = [options.save, ...notes.filter(Boolean), ...(await tell())].join('\n')
  if (problem) throw new Error(`${problem}\n${report}`)
  return report

  async function carryOut() {
    const opened = await page.evaluate(() => window.mucheng?.navigator.topPage?.name)
    if (opened === '/notfound') throw new Error(`no page is called ${options.route}`)
    for (const { kind, value } of options.steps) {
      notes.push(await steps[kind]?.(page, value))
      await settled()
    }
  }
}

/**
 * With which pages the app begins, and who is logged in.
 * @param {Options} options
 * @param {string} address
 */
async function describeStart(options, address) {
  /** @type {[string, unknown?][]} */
  const pages = [[options.route ?? '/splash', options.argument]]
  if (options.home) pages.unshift(['/main'])
  const isGuest = options.guest || options.new
  return { pages, hasConsented: !options.new, token: isGuest ? '' : await logIn(address, options.user) }
}

/**
 * @param {string} address
 * @param {string} phone
 */
async function logIn(address, phone) {
  const body = JSON.stringify({ phone, username: phone, password: PASSWORD, method: 2 })
  const headers = { 'content-type': 'application/json' }
  const answer = await fetch(new URL('/main/account/login', address), { method: 'POST', headers, body })
  const { data, message } = await answer.json().catch(() => ({ message: `the back end failed, see ${log}` }))
  if (!data) throw new Error(`${phone} can't log in: ${message}`)
  return data.token
}

/**
 * Runs in the page before the app does.
 * @param {Awaited<ReturnType<typeof describeStart>>} start
 */
function prepare({ pages, hasConsented, token }) {
  Object.assign(window, { muchengPages: pages })
  if (hasConsented) localStorage.setItem('isShowMainPermissionDialog', 'true')
  if (token) localStorage.setItem('loginToken', token)
}
