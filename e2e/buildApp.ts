import { readdirSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { buildInto } from '../script/buildInto.js'

const run = process.env.JOURNEYS ?? ''

export const builtApp = join(run, 'app')

/** Builds what the journeys go through, and leaves nothing of it behind. */
export default async function buildApp() {
  await buildInto(builtApp)
  return () => {
    rmSync(builtApp, { recursive: true })
    if (readdirSync(run).length === 0) rmSync(run, { recursive: true })
  }
}
