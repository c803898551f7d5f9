import { once } from 'node:events'
import { readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { test } from '../support/journey.ts'

/** Like many object stores, it lets pages read a picture only if the request names their origin, and says so only with the picture. */
const store = createServer(({ headers: { origin, ...headers } }, response) => {
  if (headers['if-none-match']) return response.writeHead(304).end()
  if (origin) response.setHeader('Access-Control-Allow-Origin', origin)
  response.writeHead(200, { 'Content-Type': 'image/png', ETag: '"1"' }).end(readFileSync('public/app-icon.png'))
})
test.beforeAll(() => once(store.listen(0, '127.0.0.1'), 'listening'))
test.afterAll(() => store.close())

test('a poster can be saved with a picture that was on the screen before', async ({ app }) => {
  await app.page.addInitScript(
    (image_address) => {
      const { fetch } = window
      window.fetch = async (...request) => {
        const answer = await fetch(...request)
        if (!String(request[0]).endsWith('/domain/list')) return answer
        const { data, ...rest } = await answer.json()
        return Response.json({ ...rest, data: { ...data, image_address } })
      }
    },
    `http://127.0.0.1:${(store.address() as AddressInfo).port}/`,
  )
  await app.startLoggedIn('/packageInfo', 1)
  // As long as Playwright changes answers, the browser caches nothing.
  await app.page.context().unrouteAll()
  await app.tap('分享', '下载图片')
  await app.sees('保存成功')
})
