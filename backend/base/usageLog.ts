import { appendFileSync } from 'node:fs'
import { join } from 'node:path'
import { dataFolder, writeOrRefuse } from './dataFolder.ts'
import type { Call } from './endpoint.ts'

/** Appends a line to the usage log for each request. */
export const record =
  (kind: string) =>
  ({ viewer, parameters }: Call): void => {
    const line = { ...parameters, kind, at: Date.now(), user_id: viewer?.id ?? null }
    writeOrRefuse(() => appendFileSync(join(dataFolder(), 'usage.log'), `${JSON.stringify(line)}\n`))
  }
