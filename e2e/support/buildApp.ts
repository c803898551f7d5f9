import { existsSync, mkdtempSync, readdirSync, rmSync } from 'node:fs'
import { createRequire } from 'node:module'
import { dirname, join, resolve } from 'node:path'
import { pathToFileURL } from 'node:url'
import { build } from 'vite'
import { buildInto } from '../../script/buildInto.js'

const run = process.env.JOURNEYS ?? ''

export const builtApp = join(run, 'app')
/** Below a folder of this name, Playwright doesn't compile the files that it loads: that would take each journey time. */
const builtBackend = resolve(run, 'node_modules')

/** A folder for the data of one journey. It stays until the run ends: Windows can't delete a database that is open. */
export const makeDataFolder = () => mkdtempSync(join(builtBackend, 'data-'))

/** Loads a back end of its own for each journey, and keeps none in memory that has ended. */
export async function loadBackend() {
  const require = createRequire(import.meta.url)
  const file = join(builtBackend, 'server.cjs')
  const backend = require(file)
  delete require.cache[file]
  return backend
}

/** Builds the app that the journeys test and its back end, for this run only. */
export default async function buildApp() {
  removePassedRuns(dirname(run))
  await buildInto(builtApp)
  await buildBackend()
  return () => {
    for (const folder of [builtApp, builtBackend]) rmSync(folder, { recursive: true })
  }
}

/** Puts the back end into one file: loading all its sources would take each journey some seconds. */
async function buildBackend() {
  await build({
    configFile: false,
    logLevel: 'warn',
    publicDir: false,
    plugins: [
      {
        name: 'find-files-beside-sources',
        transform: (code, id) => code.replaceAll('import.meta.url', JSON.stringify(pathToFileURL(id))),
      },
    ],
    // Otherwise the back end would print all codes that it sends among the journeys' results.
    define: { 'console.log': 'Boolean' },
    build: {
      ssr: 'backend/server.ts',
      outDir: builtBackend,
      // Tree shaking would drop the files that are only imported for what they do, such as `seed/notices.ts`.
      rolldownOptions: { treeshake: false, output: { format: 'cjs', entryFileNames: '[name].cjs' } },
    },
  })
}

/** Removes the folders of runs in which nothing failed: Playwright leaves `.last-run.json` there, and nothing else. */
function removePassedRuns(results: string) {
  if (!existsSync(results)) return
  for (const entry of readdirSync(results, { withFileTypes: true })) {
    const folder = join(results, entry.name)
    if (entry.isDirectory() && readdirSync(folder).join() === '.last-run.json') rmSync(folder, { recursive: true })
  }
}
