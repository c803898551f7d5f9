import { desktop } from '../../script/phone.js'
import { expect, test } from '../support/journey.ts'
import type { Traveller } from '../support/Traveller.ts'

const ROW = 146

async function openList(app: Traveller) {
  await app.start('/development', 'longList')
  const area = app.page.locator('.scroll-y')
  const rows = area.getByRole('button', { name: /条点评/ })
  await expect(rows.first()).toBeVisible()
  /** How many rows the list has, also those that aren't in the document. */
  const length = () => area.evaluate((list, row) => Math.floor(list.scrollHeight / row), ROW)
  return { area, rows, length }
}

const scrollUntil = (app: Traveller, words: string | RegExp) =>
  expect(async () => {
    await app.scroll(2000)
    await expect(app.page.getByText(words)).toBeInViewport({ timeout: 200 })
  }).toPass({ intervals: [50] })

test('a list grows to its end, and starts again when it is pulled', async ({ app }) => {
  const { area, length } = await openList(app)
  expect(await length()).toBe(20)

  await scrollUntil(app, '到底啦~')
  expect(await length()).toBe(90)

  // After a pull that is too short, the list still has all its rows.
  await app.scroll(-1e6)
  await app.swipe(area, 0, 60)
  await app.page.waitForTimeout(600)
  expect(await length()).toBe(90)

  await app.swipe(area, 0, 300)
  await expect.poll(length).toBe(20)
  await expect(area.locator('[data-pulled]')).toHaveCount(0)
})

test('a list that has come under the finger that pulls it slides back', async ({ app }) => {
  const arrive = await app.holdUp('/order/mineV2')
  await app.startLoggedIn('/reserve/orderList')
  await app.sees('加载中')
  const pulled = app.page.locator('[data-pulled]')
  await Promise.all([app.swipe(app.top, 0, 100, { rest: 1500 }), pulled.waitFor().then(arrive)])
  await expect(pulled).toHaveCount(0)
})

test('a refresh that code starts leads to the top and shows its sign', async ({ app }) => {
  const { area, length } = await openList(app)
  await scrollUntil(app, '到底啦~')

  await Promise.all([area.locator('[data-pulled]').waitFor(), app.tap('刷新')])
  await expect.poll(length).toBe(20)
  await expect(area).toHaveJSProperty('scrollTop', 0)
})

test('a page that fails leaves the rows standing, and comes with a tap', async ({ app }) => {
  const { length } = await openList(app)
  await app.tap('时断时续')
  await expect.poll(length).toBe(20)
  await scrollUntil(app, /请求错误/)
  expect(await length()).toBe(20)

  await app.tap('请求错误')
  await scrollUntil(app, '到底啦~')
  expect(await length()).toBe(30)
})

test('a list that has failed shows that it tries again', async ({ app }) => {
  const { area } = await openList(app)
  await app.tap('请求失败')
  await app.sees('请求错误')

  await app.page.clock.install()
  await app.page.clock.pauseAt(Date.now() + 60_000)
  await app.tap('请求错误')
  await expect(area).toHaveText('加载中，稍等片刻')
  await app.page.clock.resume()
  await app.sees('请求错误')
})

test.describe('on a computer', () => {
  test.use(desktop)

  test('a mouse pulls a list down', async ({ app }) => {
    const { length } = await openList(app)
    await scrollUntil(app, '到底啦~')
    await app.scroll(-1e6)

    await app.page.mouse.move(640, 300)
    await app.page.mouse.down()
    await app.page.mouse.move(640, 600, { steps: 5 })
    await app.page.mouse.up()
    await expect.poll(length).toBe(20)
  })
})

test('a very long list renders few rows and keeps its height', async ({ app }) => {
  const { area, rows } = await openList(app)
  await app.tap('一万行')
  const height = () => area.evaluate((list) => list.scrollHeight)
  const scrollTo = async (top: number) => {
    await area.evaluate((list, top) => list.scrollTo({ top }), top)
    await expect(rows.nth(6)).toBeAttached()
    // When idle, the list renders more rows and measures them.
    let before: number
    do {
      before = await height()
      await app.page.waitForTimeout(400)
    } while ((await height()) !== before)
  }
  await expect.poll(height).toBeGreaterThan(1e6)
  // Rows that are much higher than the list expects.
  await app.page.addStyleTag({ content: '.scroll-y button { min-height: 200px }' })
  for (const top of [2000, 4000, 6000, 500_000, 2000]) await scrollTo(top)
  const known = await height()
  for (const top of [4000, 6000, 2000]) await scrollTo(top)
  expect(await height()).toBe(known)
  expect(await area.locator('div:empty').count()).toBeLessThan(200)
})
