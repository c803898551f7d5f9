// Walks one short journey through the built app in WebKit, the engine of every browser on an iPhone. It is WebKit on a
// computer, with a mouse: touch, the soft keyboard, safe areas and iOS's own rules for video are not tried.
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { preview } from 'vite'
import { buildInto } from './buildInto.js'
import { LOST_FILE, walk } from './webkit/journey.js'
import { needWebKit, openWebKit } from './webkit/openWebKit.js'

const CACHE = 'node_modules/.cache'
const LAST_PICTURE = 'test-results/webkit.png'

needWebKit()
mkdirSync(CACHE, { recursive: true })
const folder = mkdtempSync(`${CACHE}/webkit-`)
process.env.DATA_DIR = join(folder, 'data')
const outDir = join(folder, 'app')
await buildInto(outDir)

const connection = { isCut: true }
const server = await preview({
  logLevel: 'error',
  plugins: [{ name: 'lose-code', configurePreviewServer: ({ middlewares }) => void middlewares.use(loseCode) }],
  build: { outDir },
  preview: { host: '127.0.0.1', port: 0 },
})

const browser = await openWebKit()
try {
  await walk(browser, server.resolvedUrls?.local[0] ?? '', connection)
} catch (error) {
  process.exitCode = 1
  console.error(error)
  await browser.takePicture(LAST_PICTURE)
  console.error(`${LAST_PICTURE} shows where it stood`)
} finally {
  await browser.close()
  await server.close()
  rmSync(folder, { recursive: true })
}

/** @type {import('vite').Connect.NextHandleFunction} */
function loseCode(request, _response, next) {
  if (connection.isCut && request.url?.startsWith(LOST_FILE)) request.socket.destroy()
  else next()
}
