import { appendFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Call } from './endpoint.ts'
import { writing } from './journal.ts'
import { dataFolder } from './store.ts'

/** Writes a line for each request, in the order of their arrival; nothing there is ever changed. */
export const record =
  (kind: string) =>
  ({ visitor, parameters }: Call): void => {
    const line = { ...parameters, kind, at: Date.now(), user_id: visitor?.id ?? null }
    writing(() => appendFileSync(join(dataFolder(), 'usage.log'), `${JSON.stringify(line)}\n`))
  }
