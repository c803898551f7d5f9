// The unit tests, then the journeys through the built app in a browser.
import { spawnSync } from 'node:child_process'
import { mkdirSync, readFileSync, rmSync } from 'node:fs'
import { needBrowser } from './browser.js'

const CACHE = 'node_modules/.cache'
const RESULT = `${CACHE}/test-${process.pid}.json`

const total = { passed: 0, failed: 0, skipped: 0 }

/**
 * Runs a test runner, which writes what it counted to a file.
 * @param {string} file
 * @param {string[]} words
 * @param {(result: any) => Partial<typeof total>} count
 */
function run(file, words, count) {
  const { status } = spawnSync(process.execPath, [`node_modules/${file}`, ...words], {
    stdio: ['ignore', 'inherit', 'inherit'],
  })
  const { passed = 0, failed = 0, skipped = 0 } = count(readResult())
  total.passed += passed
  total.skipped += skipped
  // A runner that could not even begin has counted nothing.
  total.failed += status === 0 ? 0 : Math.max(failed, 1)
}

function readResult() {
  try {
    return JSON.parse(readFileSync(RESULT, 'utf8'))
  } catch {
    return {}
  } finally {
    rmSync(RESULT, { force: true })
  }
}

mkdirSync(CACHE, { recursive: true })

run('vitest/vitest.mjs', ['run', '--reporter=default', '--reporter=json', `--outputFile.json=${RESULT}`], (result) => ({
  passed: result.numPassedTests,
  failed: result.numFailedTests,
  skipped: result.numPendingTests,
}))

try {
  process.env.CHROMIUM_PATH = needBrowser()
  process.env.PLAYWRIGHT_JSON_OUTPUT_FILE = RESULT
  run('@playwright/test/cli.js', ['test', '--reporter=dot,json'], ({ stats = {} }) => ({
    passed: stats.expected && stats.expected + stats.flaky,
    failed: stats.unexpected,
    skipped: stats.skipped,
  }))
} catch (error) {
  console.error(`\n${error instanceof Error ? error.message : error}`)
  total.failed++
}

console.log(`\n${total.passed} passed, ${total.failed} failed, ${total.skipped} skipped`)
process.exitCode = total.failed > 0 ? 1 : 0
