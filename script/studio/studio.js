// Keeps a development server and a browser ready, so that a picture takes a second. Ends when nobody has called for long.
import { createServer as createDoor } from 'node:http'
import { join } from 'node:path'
import { json } from 'node:stream/consumers'
import { chromium } from '@playwright/test'
import { createServer } from 'vite'
import { needBrowser } from '../browser.js'
import { cache } from './findStudio.js'
import { look } from './look.js'

const PATIENCE = 15 * 60_000

process.env.DATA_DIR = join(cache, 'data')

const browser = await chromium.launch({ executablePath: needBrowser() })
const server = await createServer({
  cacheDir: join(cache, 'vite'),
  // Without hot updates nobody's saved file reloads a page while its picture is taken.
  server: { host: '127.0.0.1', port: 0, hmr: false },
})
await server.listen()

let atWork = 0
let isLeaving = false

async function leave() {
  isLeaving = true
  if (atWork > 0) return
  await browser.close()
  process.exit()
}
const leaving = setTimeout(leave, PATIENCE)

const door = createDoor(async (request, answer) => {
  leaving.refresh()
  if (request.method === 'DELETE') {
    answer.end()
    await leave()
  } else if (request.method === 'POST') {
    atWork++
    try {
      // The address changes when new settings restart the server.
      const address = server.resolvedUrls?.local[0] ?? ''
      answer.end(await look(browser, address, /** @type {import('./readOrder.js').Order} */ (await json(request))))
    } catch (error) {
      answer.writeHead(500).end(error instanceof Error ? error.message : String(error))
    }
    atWork--
    if (isLeaving) await leave()
  } else {
    answer.end()
  }
})

door.listen(0, '127.0.0.1', () => {
  const address = door.address()
  if (typeof address === 'object') process.send?.(`http://127.0.0.1:${address?.port}`)
})
