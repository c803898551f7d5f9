import { mkdtempSync, readFileSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, vi } from 'vitest'
import { validCodes } from './base/code.ts'
import { server } from './server.ts'

// Each test file has a back end of its own, with nothing but the first data.
const folder = mkdtempSync(join(tmpdir(), 'mucheng-'))
process.env.DATA_DIR = folder
// Windows removes no open database: there it stays among the temporary files.
afterAll(() => rm(folder, { recursive: true }).catch(() => {}))

/** Everything that the data's files hold, also what no query would find any more. */
export const onDisk = () =>
  ['store.db', 'store.db-wal'].map((name) => readFileSync(join(folder, name), 'utf8')).join('')

// The back end prints the codes that it sends.
vi.spyOn(console, 'log').mockReturnValue()

interface Answer {
  code: number
  message: string
  // biome-ignore lint/suspicious/noExplicitAny: a test says what it expects of the data
  data: any
}

async function ask(method: string, path: string, token: string, body?: unknown): Promise<Answer> {
  const headers = { token, 'content-type': 'application/json' }
  const answer = await server.request(path, { method, headers, body: body ? JSON.stringify(body) : undefined })
  return (await answer.json()) as Answer
}

/** The app on somebody's phone; without a token nobody is logged in. */
export const appWith = (token = '') => ({
  token,
  get: (path: string) => ask('GET', `/main${path}`, token),
  post: (path: string, body: unknown = {}) => ask('POST', `/main${path}`, token, body),
})

export const visitor = appWith()

/** Logs in with a code, as the owner of the phone would. */
export async function logIn(phone = '13800138000') {
  await visitor.post('/sms/send_code', { phone, method: 3 })
  const sms_code = validCodes().findLast(({ to }) => to === phone)?.code
  const { data } = await visitor.post('/account/login', { phone, method: 1, sms_code })
  return appWith(data.token)
}

process.env.OPERATOR_KEY = '5ebcd9'

/** The operator's page, as the staff's browser gets it. */
export const openTable = (title: string, request: RequestInit = {}) =>
  server.request(`/operator?table=${encodeURIComponent(title)}`, {
    ...request,
    headers: { origin: 'http://localhost', cookie: `operator_key_=${process.env.OPERATOR_KEY}` },
  })

/** Presses a button on the operator's page, after typing into its fields. A refusal has the status 409. */
export const operate = (staffTable: string, row: number | string, action: string, ...values: string[]) =>
  openTable(staffTable, {
    method: 'POST',
    body: new URLSearchParams([['row', String(row)], ['action', action], ...values.map((value) => ['value', value])]),
  })
