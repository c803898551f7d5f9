// Measures the built app in Chromium, with the processor slowed four times. One line per figure.
// `npm run bench -- start taps` takes only some of the measures.
import { mkdirSync, mkdtempSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { join } from 'node:path'
import { chromium } from '@playwright/test'
import { preview } from 'vite'
import { measureCode } from './bench/measureCode.js'
import { measureLeaks } from './bench/measureLeaks.js'
import { measurePages } from './bench/measurePages.js'
import { measureHeavyScreens, measureScrolling } from './bench/measureScrolling.js'
import { measureStart } from './bench/measureStart.js'
import { measureRoad, measureTaps } from './bench/measureTaps.js'
import { needBrowser } from './browser.js'
import { buildInto } from './buildInto.js'

const CACHE = 'node_modules/.cache'

const measures = {
  size: measureCode,
  start: measureStart,
  taps: measureTaps,
  road: measureRoad,
  scrolling: measureScrolling,
  screens: measureHeavyScreens,
  pages: measurePages,
  leaks: measureLeaks,
}
const wanted = process.argv.slice(2)
const unknown = wanted.filter((kind) => !(kind in measures))
if (unknown.length > 0) throw new Error(`No measure is called ${unknown}, only ${Object.keys(measures).join(', ')}`)

mkdirSync(CACHE, { recursive: true })
const folder = mkdtempSync(`${CACHE}/bench-`)
process.env.DATA_DIR = join(folder, 'data')
const outDir = join(folder, 'app')
await buildInto(outDir)
const server = await preview({ logLevel: 'error', build: { outDir }, preview: { host: '127.0.0.1', port: 0 } })
const browser = await chromium.launch({ executablePath: needBrowser() })
const address = server.resolvedUrls?.local[0] ?? ''

try {
  for (const [kind, measure] of Object.entries(measures)) {
    if (wanted.length > 0 && !wanted.includes(kind)) continue
    for (const [name, figure] of await measure(browser, address, outDir)) console.log(`${name.padEnd(54)}${figure}`)
  }
} finally {
  await browser.close()
  await server.close()
  // Windows removes no open database.
  await rm(folder, { recursive: true }).catch(() => {})
}
