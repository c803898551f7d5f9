// Measures the built app in Chromium, with the processor slowed four times. One line per figure.
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { chromium } from '@playwright/test'
import { preview } from 'vite'
import { measureList } from './bench/measureList.js'
import { measurePages } from './bench/measurePages.js'
import { measureStart } from './bench/measureStart.js'
import { needBrowser } from './browser.js'
import { buildInto } from './buildInto.js'

const CACHE = 'node_modules/.cache'

mkdirSync(CACHE, { recursive: true })
const folder = mkdtempSync(`${CACHE}/bench-`)
process.env.DATA_DIR = join(folder, 'data')
const outDir = join(folder, 'app')
await buildInto(outDir)
const server = await preview({ logLevel: 'error', build: { outDir }, preview: { host: '127.0.0.1', port: 0 } })
const browser = await chromium.launch({ executablePath: needBrowser() })
const address = server.resolvedUrls?.local[0] ?? ''

try {
  for (const measure of [measureStart, measurePages, measureList]) {
    for (const [name = '', figure] of await measure(browser, address)) console.log(`${name.padEnd(52)}${figure}`)
  }
} finally {
  await browser.close()
  await server.close()
  rmSync(folder, { recursive: true })
}
