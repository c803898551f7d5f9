// Keeps a development server and a browser ready, so that a picture takes a second. Ends when nobody has called for long.
import { createServer as createDoor } from 'node:http'
import { join } from 'node:path'
import { json } from 'node:stream/consumers'
import { chromium } from '@playwright/test'
import { needBrowser } from '../browser.js'
import { startServer } from './devServer.js'
import { cache } from './findStudio.js'
import { look } from './look.js'

const PATIENCE = 15 * 60_000

process.env.DATA_DIR = join(cache, 'data')

// One caller's closed page is no reason to end for all.
process.on('unhandledRejection', console.error)

const browser = await chromium.launch({ executablePath: needBrowser() })
const server = await startServer(join(cache, 'vite'))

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
      answer.end(await look(browser, server, /** @type {import('./readOrder.js').Order} */ (await json(request))))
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
