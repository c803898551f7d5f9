import type { Page } from '@playwright/test'
import { expect, test } from '../support/journey.ts'

const tab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true })
const topOfTabs = async (page: Page) => (await page.getByRole('tablist').boundingBox())?.y
/** Where the tabs stay once the page is scrolled down: under the phone's clock and the search bar. */
const PINNED = 100

/** How long each of the two columns of cards is. */
const columns = (page: Page) =>
  page
    .getByRole('tabpanel')
    .locator('> div > div')
    .evaluateAll((parts) => parts.map((part) => part.clientHeight))

async function pullDown(page: Page) {
  const devTools = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...heights: number[]) =>
    devTools.send('Input.dispatchTouchEvent', { type, touchPoints: heights.map((y) => ({ x: 187, y })) })
  await touch('touchStart', 300)
  for (const y of [340, 440, 560]) await touch('touchMove', y)
  await touch('touchEnd')
}

test('the tabs stay under the search bar while a subject loads, fails and comes after all', async ({ app }) => {
  await app.start()
  await app.sees(/销量/)
  await app.scroll(3000)
  await app.sees('顶部')
  expect(await topOfTabs(app.page)).toBeCloseTo(PINNED, -1)

  await app.cut('/subject/packages')
  await app.tap('潜水')
  await app.sees('点击空白处重试')
  await app.seesNo(/销量/)
  expect(await topOfTabs(app.page)).toBeCloseTo(PINNED, -1)

  await app.mend()
  await app.tap('潜水')
  await app.sees('斯米兰')
  await app.scroll(400)
  await app.tap('推荐')
  await expect(app.page.getByRole('region', { name: '人气榜单' })).toBeInViewport({ ratio: 1 })
  expect(await topOfTabs(app.page)).toBeCloseTo(PINNED, -1)
})

test('a refresh shares the cards out evenly again, and returns to the recommendations', async ({ app }) => {
  await app.start()
  await app.sees(/销量/)
  await app.answer('/search/entrys', { result: [{ entry: '新的热词' }] })
  await Promise.all([app.page.waitForResponse(/home_list/), pullDown(app.page)])
  await app.sees('新的热词')
  await expect(app.page.locator('[data-pulled]')).toHaveCount(0)
  const [left = 0, right = 0] = await columns(app.page)
  expect(left).toBeGreaterThan(3000)
  expect(Math.abs(left - right)).toBeLessThan(450)

  await app.scroll(600)
  await app.tap('亲子')
  await app.scroll(-600)
  await pullDown(app.page)
  await expect(tab(app.page, '推荐')).toHaveAttribute('aria-selected', 'true')
})

test('cards that lack their facts are drawn all the same', async ({ app }) => {
  const bare = { id: null, title: null, name: null, thumbnails: null, tags: null, rankings: null, user_info: null }
  const result = [1, 6, 7, 8, 9, 3].map((type) => ({ type, object_info: bare }))
  await app.answer('/ranking/patch_ranking', [{ ...bare, ranking_info: [bare] }])
  await app.answer('/diamond/home_list', { result: [...result, { type: 1 }] })
  await app.start()
  await app.sees('暂无报价')
  await app.scroll(1000)
  await expect(app.page.getByRole('tabpanel').getByRole('button')).toHaveCount(7)
  await expect(app.page.getByText('暂无报价')).toHaveCount(4)
  await app.tap('销量0')
  await app.isAt('/main')
})

test('the strip gives its coupon once', async ({ app }) => {
  await app.start()
  await app.tap('领取')
  await app.isAt('/login')
  await app.login()
  await app.tap('领取')
  await app.sees('领取成功')
  await app.seesNo('通用 | 满减券')

  await Promise.all([app.page.waitForResponse(/user_show\?position=3/), pullDown(app.page)])
  await app.seesNo('通用 | 满减券')
})

test('without recommendations the rankings stand there alone', async ({ app }) => {
  await app.answer('/diamond/home_list', { result: [], total: 0 })
  await app.start()
  await app.sees('一日游热卖榜')
  await app.seesNo('暂无数据~')
})
