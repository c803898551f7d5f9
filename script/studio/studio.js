// Keeps a development server and a browser ready, so that a picture takes a second. Ends after a while without calls.
import { createServer as createDoor } from 'node:http'
import { join } from 'node:path'
import { json } from 'node:stream/consumers'
import { chromium } from '@playwright/test'
import { needBrowser } from '../browser.js'
import { stockDevices } from './devices.js'
import { startServer } from './devServer.js'
import { cache } from './findStudio.js'
import { look } from './look.js'

const IDLE_MS = 15 * 60_000

process.env.DATA_DIR = join(cache, 'data')

const browser = await chromium.launch({ executablePath: needBrowser() })
const server = await startServer(join(cache, 'vite'))
const devices = stockDevices(browser)

// If one caller's page closes too early, Node would end the studio, and with it the pictures of all others.
process.on('unhandledRejection', console.error)

let atWork = 0
let isLeaving = false

async function leave() {
  isLeaving = true
  if (atWork === 0) await browser.close()
}
browser.on('disconnected', () => process.exit())
const leaving = setTimeout(leave, IDLE_MS)

/**
 * @param {import('./readOptions.js').Options} options
 * @param {import('node:http').ServerResponse} answer
 */
async function serve(options, answer) {
  const page = await devices.take(options)
  try {
    answer.end(await look(page, server, options))
  } catch (error) {
    answer.writeHead(500).end(error instanceof Error ? error.message : String(error))
  }
  await page.context().close()
}

const door = createDoor(async (request, answer) => {
  leaving.refresh()
  if (request.method === 'DELETE') {
    answer.end()
    await leave()
  } else if (request.method === 'POST') {
    atWork++
    await serve(/** @type {import('./readOptions.js').Options} */ (await json(request)), answer)
    atWork--
    if (isLeaving) await leave()
    else devices.refill()
  } else {
    answer.writeHead(isLeaving ? 503 : 200).end()
  }
})

door.listen(0, '127.0.0.1', () => {
  const address = door.address()
  if (typeof address === 'object') process.send?.(`http://127.0.0.1:${address?.port}`)
})
