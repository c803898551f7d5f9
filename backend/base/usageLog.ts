import { appendFileSync } from 'node:fs'
import { join } from 'node:path'
import { dataFolder, writing } from './dataFolder.ts'
import type { Call } from './endpoint.ts'

/** Writes a line for each request, in the order of their arrival; nothing there is ever changed. */
export const record =
  (kind: string) =>
  ({ viewer, parameters }: Call): void => {
    const line = { ...parameters, kind, at: Date.now(), user_id: viewer?.id ?? null }
    writing(() => appendFileSync(join(dataFolder(), 'usage.log'), `${JSON.stringify(line)}\n`))
  }
