import { fork } from 'node:child_process'
import { mkdirSync, openSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import { fileURLToPath } from 'node:url'

const START_LIMIT = 60_000

const root = fileURLToPath(new URL('../..', import.meta.url))

/** Here the studio, which takes the pictures for `npm run look`, keeps its files between its runs. */
export const cache = join(root, 'node_modules/.cache/look')
const card = join(cache, 'studio.json')
/** What the studio and its back end print. */
export const log = join(cache, 'studio.log')
const starting = join(cache, 'starting')

/** The studio's address; a new studio where none runs. Of several callers at once only one starts it. */
export async function findStudio() {
  for (;;) {
    const address = await runningStudio()
    if (address) return address
    if (claimStart()) await startStudio().finally(() => rmSync(starting, { recursive: true, force: true }))
    else await sleep(100)
  }
}

/** Ends the studio that runs, and forgets what its back end holds. */
export async function clearStudio() {
  const address = await runningStudio()
  if (address) await fetch(address, { method: 'DELETE' })
  // Windows removes its database only once it has ended.
  rmSync(join(cache, 'data'), { recursive: true, force: true, maxRetries: 9 })
}

/** @returns {Promise<string | undefined>} */
async function runningStudio() {
  try {
    const { address, age } = JSON.parse(readFileSync(card, 'utf8'))
    const isCurrent = age === ageOfTools()
    const answer = await fetch(address, { method: isCurrent ? 'GET' : 'DELETE' })
    return isCurrent && answer.ok ? address : undefined
  } catch {
    return undefined
  }
}

/** A studio that was started before the tools, the settings or the libraries changed makes room for a new one. */
function ageOfTools() {
  const tools = ['script', 'script/studio'].flatMap((folder) =>
    readdirSync(join(root, folder)).map((name) => join(folder, name)),
  )
  const files = [...tools, 'vite.config.ts', 'backend/plugin.ts', 'package-lock.json']
  return Math.max(...files.map((file) => statSync(join(root, file)).mtimeMs))
}

function claimStart() {
  mkdirSync(cache, { recursive: true })
  try {
    mkdirSync(starting)
    return true
  } catch {
    const since = statSync(starting, { throwIfNoEntry: false })?.mtimeMs ?? Date.now()
    if (Date.now() - since > START_LIMIT) rmSync(starting, { recursive: true, force: true })
    return false
  }
}

async function startStudio() {
  const age = ageOfTools()
  const output = openSync(log, 'w')
  const studio = fork(join(root, 'script/studio/studio.js'), {
    cwd: root,
    detached: true,
    stdio: ['ignore', output, output, 'ipc'],
  })
  const address = await new Promise((resolve) => {
    studio.once('message', resolve)
    studio.once('exit', () => resolve(undefined))
  })
  if (!address) throw new Error(`The development server did not start:\n${readFileSync(log, 'utf8')}`)
  writeFileSync(card, JSON.stringify({ address, age }))
  studio.disconnect()
  studio.unref()
}
