import { existsSync, readdirSync, rmSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { buildInto } from '../../script/buildInto.js'

const run = process.env.JOURNEYS ?? ''

export const builtApp = join(run, 'app')

/** Builds the app that the journeys test, for this run only. */
export default async function buildApp() {
  removePassedRuns(dirname(run))
  await buildInto(builtApp)
  return () => rmSync(builtApp, { recursive: true })
}

/** A run in which nothing failed leaves one small file behind. */
function removePassedRuns(results: string) {
  if (!existsSync(results)) return
  for (const entry of readdirSync(results, { withFileTypes: true })) {
    const folder = join(results, entry.name)
    if (entry.isDirectory() && readdirSync(folder).join() === '.last-run.json') rmSync(folder, { recursive: true })
  }
}
