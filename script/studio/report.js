const LINES = 8

/**
 * Collects what a page wrote to the console, what went wrong in it, and which requests failed.
 * @param {import('@playwright/test').Page} page
 */
export function listen(page) {
  /** @type {Promise<string>[]} */
  const lines = []
  const answered = new Set()
  const add = (/** @type {string | Promise<string>} */ line) => lines.push(Promise.resolve(line))

  // After a reload only what happens from then on is reported.
  page.on('request', (request) => {
    if (request.isNavigationRequest() && request.frame() === page.mainFrame()) lines.length = 0
  })
  page.on('console', (message) => {
    const isEcho = message.text().startsWith('Failed to load resource')
    if (!isEcho && message.type() !== 'debug') add(`${message.type()}: ${message.text()}`)
  })
  page.on('pageerror', (error) => add(`error: ${error.stack ?? error}`))
  page.on('requestfailed', (request) => {
    const isTold = answered.has(request)
    if (!isTold) add(`failed: ${nameOf(request)} ${request.failure()?.errorText}`)
  })
  page.on('response', (response) => {
    answered.add(response.request())
    if (response.status() >= 400 || isAnswer(response)) add(describe(response))
  })

  /** Each line once, with the number of times it came. */
  return async function tell() {
    const counts = new Map()
    for (const line of await Promise.all(lines)) counts.set(line, (counts.get(line) ?? 0) + 1)
    return [...counts]
      .filter(([line]) => line)
      .map(([line, count]) => shorten(line) + (count > 1 ? ` (${count} times)` : ''))
  }
}

/** @param {import('@playwright/test').Response} response */
const isAnswer = (response) => response.headers()['content-type']?.includes('json') ?? false

/** @param {import('@playwright/test').Response} response */
async function describe(response) {
  const answer = isAnswer(response) ? await response.json().catch(() => null) : undefined
  if (response.ok() && (answer?.code ?? 20000) === 20000) return ''
  const reason = answer ? `${answer.code} ${answer.message}` : await mistakeIn(response.url())
  return `failed: ${nameOf(response.request())} ${response.status()} ${reason}`
}

/**
 * The development server tells why it can't read a file, but the browser keeps no such answer.
 * @param {string} address
 */
async function mistakeIn(address) {
  const answer = await fetch(address)
  const found = /const error = (\{.*\})/.exec(await answer.text())?.[1]
  if (!found) return ''
  const { message, loc, frame } = JSON.parse(found)
  return [message, loc && `line ${loc.line}, column ${loc.column}`, frame].filter(Boolean).join('\n')
}

/** @param {import('@playwright/test').Request} request */
function nameOf(request) {
  const { pathname, search } = new URL(request.url())
  return `${request.method()} ${pathname}${search}`
}

/** @param {string} text */
function shorten(text) {
  const lines = text.split('\n').map((line) => line.slice(0, 300))
  return [...lines.slice(0, LINES), ...(lines.length > LINES ? ['  …'] : [])].join('\n')
}
