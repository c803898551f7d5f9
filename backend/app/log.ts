import { appendFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Call, Endpoints } from '../base/endpoint.ts'
import { writing } from '../base/journal.ts'
import { dataFolder } from '../base/store.ts'

/** Writes a line for each request, in the order of their arrival; nothing there is ever changed. */
export const record =
  (kind: string) =>
  ({ visitor, parameters }: Call): void => {
    const line = { ...parameters, kind, at: Date.now(), user_id: visitor?.id ?? null }
    writing(() => appendFileSync(join(dataFolder(), 'usage.log'), `${JSON.stringify(line)}\n`))
  }

/** Below "/log". */
export const endpoints: Endpoints = {
  'POST /v1/log': record('event'),
  'POST /v1/appStart': record('start'),
  'POST /v1/appTime': record('heartbeat'),
  'POST /v1/viewTime': record('video'),
}
