// The unit tests, then the journeys through the built app in a browser.
import { spawnSync } from 'node:child_process'
import { mkdirSync, readFileSync, rmSync } from 'node:fs'
import { needBrowser } from './browser.js'

const RESULT = 'node_modules/.cache/test-result.json'

/**
 * Runs a test runner that also writes what it counted to a file.
 * @param {string} name
 * @param {string[]} words
 * @param {NodeJS.ProcessEnv} [settings]
 */
function run(name, words, settings) {
  rmSync(RESULT, { force: true })
  const { status } = spawnSync(`node_modules/.bin/${name}`, words, {
    stdio: ['ignore', 'inherit', 'inherit'],
    env: { ...process.env, ...settings },
  })
  if (status !== 0) process.exitCode = 1
  try {
    return JSON.parse(readFileSync(RESULT, 'utf8'))
  } catch {
    return {}
  }
}

mkdirSync('node_modules/.cache', { recursive: true })

const unit = run('vitest', ['run', '--reporter=default', '--reporter=json', `--outputFile.json=${RESULT}`])

const journeys = run('playwright', ['test', '--reporter=dot,json'], {
  CHROMIUM_PATH: needBrowser(),
  PLAYWRIGHT_JSON_OUTPUT_FILE: RESULT,
})
const { expected = 0, flaky = 0, unexpected = 0, skipped = 0 } = journeys.stats ?? {}

const passed = (unit.numPassedTests ?? 0) + expected + flaky
const failed = (unit.numFailedTests ?? 0) + unexpected
console.log(`\n${passed} passed, ${failed} failed, ${skipped + (unit.numPendingTests ?? 0)} skipped`)
