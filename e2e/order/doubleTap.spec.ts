import type { Locator } from '@playwright/test'
import { expect, inDays, test } from '../support/journey.ts'
import type { Traveller } from '../support/Traveller.ts'

const GAPS = [50, 200, 350, 500]
const UNPAID = 1

// As on real phones: with animations, and with quick taps.
test.use({ isHasty: true, contextOptions: { reducedMotion: 'no-preference' } })

/** A finger at one spot, whose taps carry the given time stamps. `height` is 0 at the top of the part and 1 at its bottom. */
async function fingerOn(app: Traveller, part: Locator, height = 0.5) {
  const { x = 0, y = 0, width = 0, height: boxHeight = 0 } = (await part.boundingBox()) ?? {}
  const finger = await app.page.context().newCDPSession(app.page)
  const touchPoints = [{ x: x + width / 2, y: y + boxHeight * height }]
  // The browser goes by the machine's clock for touches, even where a run has set another date.
  const start = performance.timeOrigin + performance.now()
  return async (delay: number) => {
    const timestamp = (start + delay) / 1000
    await Promise.all([
      finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints, timestamp }),
      finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp }),
    ])
  }
}

/** Taps twice and waits for the result. The app sees exactly that gap, however slow the machine is. */
async function tapTwice(app: Traveller, part: Locator, gap: number) {
  const tap = await fingerOn(app, part)
  await Promise.all([tap(0), app.page.waitForTimeout(gap).then(() => tap(gap))])
  await app.page.waitForTimeout(1000)
}

test('前往付款 tapped twice only offers the ways to pay', async ({ app }) => {
  const orders: string[] = []
  app.page.on('request', (request) => request.url().includes('/recharge/payStart') && orders.push(request.url()))
  await app.startLoggedIn('/NewReserve', {
    tour: { id: 1, title: '攀牙湾长尾船跳岛一日游', is_children: 1 },
    line: { id: 1011, title: '长尾船穿海蚀洞' },
    day: { date: inDays(3), price: 113.3, children_price: 113.4, markup: 20 },
    isChild: false,
  })
  await app.sees('身份证：')
  for (const gap of GAPS) {
    await tapTwice(app, app.page.getByRole('button', { name: '前往付款' }), gap)
    await expect(app.sheet).toContainText('支付宝')
    await app.back()
    await expect(app.sheet).toHaveCount(0)
  }
  expect(orders).toEqual([])
  await app.isAt('/NewReserve')
})

test('客服 tapped twice shows the ways to reach the service, and stays', async ({ app }) => {
  await app.start('/setting')
  for (const gap of GAPS) {
    await tapTwice(app, app.page.getByRole('button', { name: '客服' }), gap)
    await expect(app.sheet).toContainText('在线客服')
    await app.back()
    await expect(app.sheet).toHaveCount(0)
  }
  await app.isAt('/setting')
})

test('返回 tapped twice on a busy phone, which hears of both taps at once, goes back one page', async ({ app }) => {
  await app.start()
  await app.visit('/setting')
  await app.sees('关于我们')
  await app.page.waitForTimeout(1000)
  const tap = await fingerOn(app, app.top.getByRole('button', { name: '返回' }))
  const work = app.page.evaluate(() => {
    const end = performance.now() + 800
    while (performance.now() < end);
  })
  await app.page.waitForTimeout(50)
  await Promise.all([tap(0), tap(200), work])
  await app.page.waitForTimeout(1000)
  expect(await app.openPages()).toEqual(['/main'])
})

test('the second tap on a button that went with its row does nothing to the next row', async ({ app }) => {
  await app.startLoggedIn('/reserve/orderList', UNPAID)
  const buttons = app.page.getByRole('button', { name: '取消订单' })
  await expect(buttons.first()).toBeVisible()
  const tap = await fingerOn(app, buttons.first())
  const count = await buttons.count()
  await tap(0)
  await expect(buttons).toHaveCount(count - 1)
  await tap(500)
  await app.page.waitForTimeout(1000)
  await expect(buttons).toHaveCount(count - 1)
  await expect(app.sheet).toHaveCount(0)
})

test('on a slow connection the next traveller who moves up takes no tap for half a second', async ({ app }) => {
  await app.startLoggedIn('/me/myContact')
  await app.page.route('**/user/info/remove*', async (route) => {
    await app.page.waitForTimeout(2000)
    await route.continue()
  })
  await app.tap('管理')
  const buttons = app.page.getByRole('button', { name: '删除', exact: true })
  const count = await buttons.count()
  const tap = await fingerOn(app, buttons.first())
  const start = performance.timeOrigin + performance.now()
  await tap(0)
  const goneAt = await app.page.evaluate(async () => {
    const rows = document.querySelectorAll('li')
    while (document.querySelectorAll('li').length === rows.length) await new Promise(requestAnimationFrame)
    return performance.timeOrigin + performance.now()
  })
  await tap(goneAt - start + 300)
  await app.page.waitForTimeout(3000)
  await expect(buttons).toHaveCount(count - 1)
  await tap(goneAt - start + 1000)
  await expect(buttons).toHaveCount(count - 2)
})

test('whatever turns with each tap is turned once by two', async ({ app }) => {
  const button = (name: string | RegExp) => app.top.getByRole('button', { name, exact: true }).first()
  const toggles: [page: string, toggle: Locator, argument?: unknown][] = [
    ['/packageInfo', button('收藏'), 1],
    ['/setting', app.top.getByRole('switch')],
    ['/me/myContact', button(/管理|完成/)],
    ['/home/plane', button(/交换城市/).locator('..')],
    ['/login', app.top.getByLabel('阅读并同意')],
  ]
  const stateOf = (toggle: Locator) =>
    toggle.evaluate((part) => [part.ariaPressed, part.ariaChecked, Object(part).checked, part.textContent].join())

  await app.startLoggedIn()
  for (const [page, toggle, argument] of toggles) {
    await app.visit(page, argument)
    await expect(toggle).toBeVisible()
    await expect(app.page.locator('.entering')).toHaveCount(0)
    for (const gap of GAPS) {
      const before = await stateOf(toggle)
      await tapTwice(app, toggle, gap)
      expect(await stateOf(toggle), `${page}, ${gap} ms apart`).not.toBe(before)
    }
  }
})

test('two neighbouring tags that are tapped quickly are both chosen', async ({ app }) => {
  await app.startLoggedIn('/StrategyPublish', {})
  const upper = app.top.getByRole('button', { name: '海岛', exact: true })
  const lower = app.top.getByRole('button', { name: '小众秘境', exact: true })
  await expect(upper).toHaveAttribute('aria-pressed', 'false')
  const taps = [await fingerOn(app, upper, 0.8), await fingerOn(app, lower, 0.2)] as const
  await taps[0](0)
  await expect(upper).toHaveAttribute('aria-pressed', 'true')
  await taps[1](300)
  await expect(lower).toHaveAttribute('aria-pressed', 'true')
})
