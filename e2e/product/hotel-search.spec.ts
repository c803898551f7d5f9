import type { Page } from '@playwright/test'
import { expect, inDays, test } from '../support/journey.ts'

/** The parameters of the next search. */
async function nextSearch(page: Page, start: () => Promise<unknown>) {
  const [request] = await Promise.all([page.waitForRequest('**/hotel/search?*'), start()])
  return Object.fromEntries(new URL(request.url()).searchParams)
}

const rowsOf = (page: Page) => page.getByRole('button', { name: /\d星 ?\(/ })

test('from the home page to the hotels of a city, filtered and sorted', async ({ app, page }) => {
  await app.startLoggedIn()
  await page.getByRole('button', { name: '酒店', exact: true }).tap()
  await app.sees('卡塔椰风沙滩别墅')
  await app.tap('国内·港澳台')
  await app.tap('成都')
  await app.fill('搜索城市/地区名称', 'cheng')
  await app.tap('成都，四川省')
  await app.sees('成都锦里听雨庭院酒店')

  await app.tap('共1晚')
  await expect(page.getByRole('button', { name: inDays(0) })).toBeDisabled()
  await app.tap(inDays(3))
  await app.tap('确定')
  await app.sees('请选择离店时间')
  await app.tap(inDays(1))
  await app.tap('确定')
  await app.sees('共2晚')

  await app.tap('搜索酒店')
  await app.isAt('/home/hotel/result')
  await expect(rowsOf(page).first()).toContainText('庭院酒店')
  await app.tap('价格/星级')
  await app.tap('一星')
  await page.getByRole('slider').first().tap({ trial: true })
  await app.swipe(page.getByRole('slider').first(), 20)
  await app.sees(/￥\d+-不限/)
  await app.back()
  await app.seesNo('每晚均价')
  await app.tap('价格/星级')
  await app.tap('四星', '五星', '600-800')
  const sent = await nextSearch(page, () => app.tap('完成'))
  expect(sent).toMatchObject({ in_date: inDays(1), out_date: inDays(3), star_str: '5、4', from: '600', to: '800' })
  expect(sent).not.toHaveProperty('num')
  await expect(rowsOf(page).filter({ hasText: '庭院酒店' })).toHaveCount(0)

  await app.tap('推荐排序')
  await app.tap('高价优先')
  await app.seesNo('低价优先')
  const prices = (await rowsOf(page).allTextContents()).map((row) => Number(/￥(\d+)/.exec(row)?.[1]))
  expect(prices.length).toBeGreaterThan(5)
  expect(prices).toEqual(prices.toSorted((one, other) => other - one))
  await rowsOf(page).first().tap()
  await app.isAt('/home/details')
})

test('a word finds a hotel, is remembered, and leads the search for confirmed guests', async ({ app, page }) => {
  await app.startLoggedIn('/home/hotel')
  await app.tap('试试搜索酒店/地标/关键词')
  await app.tap('私人沙滩')
  await app.sees('卡塔椰风沙滩别墅')
  await app.fill('搜索酒店/关键词', '没有这家')
  await app.tap('搜索')
  await app.sees('暂无数据~')
  await app.tap('清除')
  const history = page.getByRole('region', { name: '搜索历史' })
  await expect(history.getByRole('button')).toHaveText(['清空', '私人沙滩'])
  await history.getByRole('button', { name: '私人沙滩' }).tap()
  await app.tap('卡塔椰风沙滩别墅')
  await app.isAt('/home/hotel')

  await app.tap('1成人')
  await app.tap('增加成人数')
  await app.back()
  await app.seesNo('选好了')
  await app.tap('1成人')
  await app.tap('增加儿童数')
  await app.tap('选好了')
  await app.sees('儿童年龄不能为空哦!')
  await app.tap('儿童1年龄')
  await app.tap('婴儿(<1岁)')
  await app.tap('选好了')
  await app.seesNo('选好了')

  const sent = await nextSearch(page, () => app.tap('搜索酒店'))
  expect(sent).toMatchObject({ name: '卡塔椰风沙滩别墅', num: '2', star_str: '', to: '999999' })
  await expect(rowsOf(page)).toHaveCount(1)
})

test('near the phone the list tells distances, follows new dates, and starts anew after a failed page', async ({
  app,
  page,
}) => {
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation({ latitude: 30.66, longitude: 104.08 })
  await app.startLoggedIn('/home/hotel')
  await app.tap('国内·港澳台')
  await app.sees('四川省成都市锦江区')
  await app.tap('搜索酒店')
  await app.sees('我的附近')
  await app.sees(/距您直线距离约/)

  await page.getByRole('button', { name: /^住/ }).tap()
  await app.tap(inDays(2))
  await app.tap(inDays(5))
  expect(await nextSearch(page, () => app.tap('确定'))).toMatchObject({ in_date: inDays(2), latitude: '30.66' })
  await page.waitForLoadState('networkidle')

  await app.cut('/hotel/search')
  await expect(async () => {
    await app.scroll(9000)
    await expect(rowsOf(page)).toHaveCount(0, { timeout: 500 })
  }).toPass()
  await app.mend()
  await page.getByRole('button', { name: /点击/ }).tap()
  await expect(rowsOf(page).first()).toContainText('锦里听雨')
  await app.back()
  await app.sees('共3晚')
})
