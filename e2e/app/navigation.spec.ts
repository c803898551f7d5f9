import type { Page } from '@playwright/test'
import { expect, test } from '../support/journey.ts'

test('a guarded page asks to log in first, and is not opened afterwards', async ({ app }) => {
  await app.start()
  await app.visit('/me/wallet')
  await app.isAt('/login')
  await app.login()
  await app.isAt('/main')
  await app.visit('/me/wallet')
  await app.isAt('/me/wallet')
})

test('the back key closes what lies on top, one by one', async ({ app }) => {
  await app.start()
  for (const name of ['/search', '/setting', '/setting/about']) await app.visit(name)
  await app.isAt('/setting/about')
  await app.back()
  await app.isAt('/setting')
  await app.tap('客服')
  await app.sees('在线客服')
  await app.back()
  await app.seesNo('在线客服')
  await app.isAt('/setting')
  await app.back()
  await app.isAt('/search')
  await app.back()
  await app.isAt('/main')
})

test('a screen reader hears the title of each page that opens, and goes on where it was', async ({ app }) => {
  const title = (name: string) => app.page.getByRole('heading', { name, level: 1 })
  await app.start()
  await app.visit('/setting')
  await expect(title('设置')).toBeFocused()
  await expect(title('设置')).toHaveCSS('outline-style', 'none')
  await app.tap('关于我们')
  await expect(title('关于我们')).toBeFocused()
  await app.back()
  await expect(app.page.getByRole('button', { name: '关于我们' })).toBeFocused()
  await app.visit('/home/visa')
  const search = app.page.getByRole('button', { name: '搜索' })
  await search.tap()
  await expect(app.page.locator('.entry.entered').last().getByRole('textbox')).toBeFocused()
  await app.page.keyboard.press('a')
  await app.back()
  await expect(search).toBeFocused()
  await expect(search).toHaveCSS('outline-style', 'none')
})

test('the home page goes only at the second press of the back key', async ({ app }) => {
  await app.start()
  await app.tap('首页')
  await app.back()
  await app.sees('再按一次退出')
  await app.isAt('/main')
  await app.back()
  await app.sees('沐程已关闭')
  expect(await app.page.getByText('再按一次退出').count()).toBe(0)
})

test('a disabled account is logged out; only the first time a question follows', async ({ app }) => {
  await app.start()
  await app.login('13800138000')
  await app.leave()
  await app.operator.press('账号', '13800138000', '停用')
  await app.open()
  await app.tap('去登录')

  await app.login('13800138001')
  await app.leave()
  await app.operator.press('账号', '13800138001', '停用')
  await app.open()
  await app.page.waitForFunction(() => !localStorage.getItem('loginToken'))
  await app.isAt('/main')
  await app.seesNo('去登录')
})

interface Trace {
  traceEvents: { name: string; args: { elementCount: number } }[]
}

/** Sends touches at half the screen's height. */
async function takeFingers(page: Page) {
  const screen = await page.context().newCDPSession(page)
  return (type: 'touchStart' | 'touchMove' | 'touchEnd', ...places: number[]) =>
    screen.send('Input.dispatchTouchEvent', { type, touchPoints: places.map((x, id) => ({ x, y: 400, id })) })
}

test('a swipe from the edge goes back, unless a second finger comes in between', async ({ app }) => {
  const touch = await takeFingers(app.page)
  const drawAside = async () => {
    await touch('touchStart', 4)
    for (const x of [40, 140, 260]) await touch('touchMove', x)
  }
  const leftEdge = async () => (await app.page.locator('.entry').last().boundingBox())?.x

  await app.start()
  await app.visit('/login')
  await app.sees('获取验证码')
  await drawAside()
  await expect.poll(leftEdge).toBeGreaterThan(200)
  await touch('touchStart', 260, 330)
  await touch('touchEnd')
  await expect.poll(leftEdge).toBe(0)
  await app.isAt('/login')

  await drawAside()
  await touch('touchEnd')
  await app.isAt('/main')
})

test('while a finger moves a page, the browser styles none of its content anew', async ({ app, browser }) => {
  await app.start()
  await app.sees(/销量/)
  await app.visit('/login')
  await app.sees('获取验证码')
  const touch = await takeFingers(app.page)
  await touch('touchStart', 4)
  await touch('touchMove', 40)
  const home = app.page.locator('.entry').first()
  await expect(home).toHaveAttribute('style', /transform/)

  await browser.startTracing(app.page, { categories: ['devtools.timeline'] })
  await touch('touchMove', 140)
  await touch('touchMove', 260)
  await expect(home).toHaveAttribute('style', /-9/)
  const trace: Trace = JSON.parse(String(await browser.stopTracing()))
  const styled = trace.traceEvents.flatMap(({ name, args }) => (name === 'UpdateLayoutTree' ? args.elementCount : []))
  expect(styled.length).toBeGreaterThan(0)
  expect(Math.max(...styled)).toBeLessThan(50)
})

type Place = readonly [right: number, down: number]

/**
 * Moves a finger, which the page hears of from the first pixel on, as on an iPhone. Returns whether the page has prevented
 * a movement: an iPhone then makes no tap of it.
 */
const draw = (page: Page, from: Place, way: Place[], end = way.at(-1)) =>
  page.evaluate(
    ({ from: [x, y], way, end }) => {
      const target = document.elementFromPoint(x, y) ?? document.body
      const tell = (type: string, [right, down]: Place = [0, 0]) => {
        const finger = new Touch({ identifier: 1, target, clientX: x + right, clientY: y + down })
        const touches = type === 'touchend' ? [] : [finger]
        const event = { bubbles: true, cancelable: true, touches, changedTouches: [finger] }
        return !target.dispatchEvent(new TouchEvent(type, event))
      }
      tell('touchstart')
      const isPrevented = way.map((place) => tell('touchmove', place)).includes(true)
      tell('touchend', end)
      return isPrevented
    },
    { from, way, end },
  )

test('a finger that rolls still taps; one that is drawn pulls the list or turns the slides', async ({ app }) => {
  await app.start()
  const hotels = await app.page.getByRole('button', { name: '酒店', exact: true }).boundingBox()
  const drawFar = (right: number, down: number) =>
    draw(app.page, [(hotels?.x ?? 0) + 20, (hotels?.y ?? 0) + 20], [[right, down]])
  const rolls = [
    [3, 0],
    [-3, 0],
    [0, 3],
    [0, -3],
  ] as const
  for (const [right, down] of rolls) expect(await drawFar(right, down)).toBe(false)
  expect(await drawFar(0, 20)).toBe(true)
  expect(await drawFar(-20, 0)).toBe(true)
})

test('a second thumb, of which an iPhone has told no beginning, taps and draws nothing', async ({ app }) => {
  await app.start()
  await app.visit('/setting')
  await app.sees('关于我们')
  const isPrevented = await app.page.evaluate(() => {
    const tell = (type: string, identifier: number, clientX: number, clientY: number) => {
      const target = document.elementFromPoint(clientX, clientY) ?? document.body
      const touches = [new Touch({ identifier, target, clientX, clientY })]
      return !target.dispatchEvent(new TouchEvent(type, { bubbles: true, cancelable: true, touches }))
    }
    tell('touchstart', 1, 5, 200)
    return tell('touchmove', 2, 300, 230)
  })
  expect(isPrevented).toBe(false)
})

test('a swipe back may begin a pixel off its way, and is left to a browser that goes back by itself', async ({
  app,
}) => {
  await app.start()
  await app.visit('/login')
  await app.sees('获取验证码')
  // When Safari itself goes back, it moves the page along with the finger, and then reports the finger's end far to the left.
  await draw(app.page, [5, 400], [[34, 0]], [-189, 0])
  await app.isAt('/login')
  await draw(
    app.page,
    [5, 400],
    [
      [0, 1],
      [255, 4],
    ],
  )
  await app.isAt('/main')
})

test('a finger draws a sheet down once what it holds has scrolled back', async ({ app }) => {
  const months = app.page.getByRole('dialog').locator('.scroll-y')
  const draw = (down: number) => app.swipe(months, 0, down, { rest: 200 })
  await app.start('/packageInfo', 1)
  await app.tap('全部日期')
  await draw(-200)
  await expect.poll(() => months.evaluate((list) => list.scrollTop)).toBeGreaterThan(0)
  await draw(300)
  await expect.poll(() => months.evaluate((list) => list.scrollTop)).toBe(0)
  await draw(80)
  await expect(months).toBeVisible()
  await draw(300)
  await expect(months).toHaveCount(0)
})

test('a page whose code was lost on the way is asked for again', async ({ app }) => {
  await app.page.route('**/assets/development-*.js', (route) => route.abort(), { times: 1 })
  const loss = app.page.waitForEvent('requestfailed', (request) => request.url().includes('/development-'))
  await app.start()
  await app.visit('/development')
  await app.tap('请求错误')
  await app.sees('长列表')
  // The lost request was a `fetch`, not the import itself: older browsers never ask again for a failed import.
  expect((await loss).resourceType()).toBe('fetch')
})
