/**
 * @typedef {object} Answer
 * @property {string} kind `fail`, `lose`, `slow`, `empty` or `answer`.
 * @property {string} path How the paths concerned begin, without "/main". Requests must also have the parameters behind "?".
 * @property {unknown} [data] What `answer` puts into the back end's answer.
 */

/** @type {Record<string, (route: import('@playwright/test').Route, data: unknown) => Promise<void>>} */
const changes = {
  fail: (route) => route.abort(),
  // The back end has done its work when the connection goes.
  lose: async (route) => {
    await route.fetch()
    await route.abort()
  },
  slow: async () => {},
  empty: (route) => changeData(route, withoutRows),
  answer: (route, wanted) =>
    changeData(route, (data) => (isRecord(data) && isRecord(wanted) ? { ...data, ...wanted } : wanted)),
}

/**
 * Changes what the back end answers below certain paths.
 * @param {import('@playwright/test').BrowserContext} context
 * @param {Answer[]} answers
 */
export async function changeAnswers(context, answers) {
  for (const answer of answers) {
    await context.route(
      (url) => concerns(answer, url),
      (route) => changes[answer.kind]?.(route, answer.data),
    )
  }
}

/**
 * @param {Answer} answer
 * @param {URL} url
 */
export function concerns(answer, url) {
  const [path = '', query] = answer.path.split('?')
  const wanted = [...new URLSearchParams(query)]
  const isBelow = url.pathname.replace(/^\/main(?=\/)/, '').startsWith(path)
  return isBelow && wanted.every(([name, value]) => url.searchParams.get(name) === value)
}

/**
 * @param {import('@playwright/test').Route} route
 * @param {(data: unknown) => unknown} change
 */
async function changeData(route, change) {
  const response = await route.fetch()
  const answer = await response.json()
  await route.fulfill({ response, json: { ...answer, data: change(answer.data) } })
}

/**
 * @param {unknown} data
 * @returns {unknown}
 */
function withoutRows(data) {
  if (Array.isArray(data)) return []
  if (!isRecord(data)) return data
  return Object.fromEntries(Object.entries(data).map(([key, value]) => [key, Array.isArray(value) ? [] : value]))
}

/**
 * @param {unknown} value
 * @returns {value is Record<string, unknown>}
 */
const isRecord = (value) => typeof value === 'object' && value !== null && !Array.isArray(value)
