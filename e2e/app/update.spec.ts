import { readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Page } from '@playwright/test'
import { expect, test } from '../support/journey.ts'

/** The start page of the old build names this script, and that of the new build doesn't. */
const OLD_SCRIPT = '/assets/old-build.js'

const isStartPage = ({ pathname }: URL) => pathname === '/'

async function serveOldBuild(page: Page) {
  await page.route(`**${OLD_SCRIPT}`, (route) => route.fulfill({ contentType: 'text/javascript', body: '' }))
  await page.route(isStartPage, async (route) => {
    const response = await route.fetch()
    const start = await response.text()
    await route.fulfill({ response, body: start.replace('<head>', `<head><script src="${OLD_SCRIPT}"></script>`) })
  })
}

/** Puts the new build in place of the old one: a feature's old file can't be found any more. */
async function update(page: Page, feature: string) {
  await page.unroute(isStartPage)
  await page.route(`**/assets/${feature}-*.js`, (route) => route.fulfill({ status: 404 }), { times: 1 })
}

test('a page that came with an update opens after a restart, which waits for what is typed in', async ({
  app,
  page,
}) => {
  await serveOldBuild(page)
  await app.startLoggedIn()
  await app.visit('/me/order/invoice/title/add')
  await app.fill('发票抬头', '张三丰')
  await update(page, 'ranking')
  await app.visit('/home/rankMain')
  await app.tap('稍后')
  await app.back()
  await expect(page.getByLabel('发票抬头')).toHaveValue('张三丰')
  await app.back()
  await app.tap('放弃')

  await app.visit('/FeedbackPage')
  await app.fill('反馈内容', '地图上找不到渡口')
  await app.back()
  await app.isAt('/main')
  await app.tap('我的')
  await update(page, 'points')
  await app.visit('/me/points/center')
  await app.sees('签到')
  expect(await app.openPages()).toEqual(['/main', '/me/points/center'])
  await app.visit('/FeedbackPage')
  await expect(page.getByLabel('反馈内容')).toHaveValue('地图上找不到渡口')
  await page.evaluate(() => window.mucheng?.navigator.backToShell())
  await app.sees('我的行程')
})

test('an update during the advert lets people stay on the home page that follows', async ({ app, page }) => {
  await serveOldBuild(page)
  await app.showAdvert()
  await app.answer('/v1/getVersion', { version_code: 99_999 })
  await app.start('/splash')
  await app.sees('跳过')
  await update(page, 'UpdateSheet')
  await update(page, 'prefetchPages')
  const isLost = page.waitForResponse('**/assets/prefetchPages-*.js')
  await app.tap('跳过')
  await isLost
  await app.look()
  await app.isAt('/main')
})

for (const [what, files] of [
  ['script', '**/assets/index-*.js'],
  ['styles', '**/assets/style-*.css'],
] as const)
  test(`an old start page gives way to the new one when its ${what} can't be found any more`, async ({ app, page }) => {
    await page.route(files, (route) => route.fulfill({ status: 404 }), { times: 1 })
    await app.start()
    await expect(page.locator('body')).toHaveCSS('margin', '0px')
    await app.sees('首页')
  })

test('a new start page arrives although the browser may still take the old one from its cache', async ({ page }) => {
  let title = 'old'
  const server = createServer(({ url }, response) => {
    const isWorker = url === '/offline.js'
    // Without a `Cache-Control`, a page that is a year old may be cached for weeks.
    response.setHeader('Last-Modified', new Date(Date.now() - 365 * 86_400_000).toUTCString())
    response.setHeader('Content-Type', isWorker ? 'text/javascript' : 'text/html')
    response.end(isWorker ? readFileSync('public/offline.js') : `<title>${title}</title>`)
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`
  await page.goto(address)
  await page.evaluate(async () => {
    await navigator.serviceWorker.register('/offline.js')
    await navigator.serviceWorker.ready
  })
  await page.goto('about:blank')
  title = 'new'

  // The phone has ended the worker as well.
  const devTools = await page.context().newCDPSession(page)
  await devTools.send('ServiceWorker.enable')
  await devTools.send('ServiceWorker.stopAllWorkers')
  await page.goto(address)
  await expect(page).toHaveTitle('new')
  server.closeAllConnections()
  server.close()
})
