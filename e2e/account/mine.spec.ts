import { called, expect, test } from '../support/journey.ts'
import type { Traveller } from '../support/Traveller.ts'

const row = (app: Traveller, words: string) => app.top.getByRole('button', { name: words })
const star = (app: Traveller) => app.top.getByRole('button', { name: called('收藏') }).first()

async function addToFavourites(app: Traveller, page: string, id: number) {
  await app.visit(page, id)
  await app.isAt(page)
  await star(app).click()
  await expect(star(app)).toHaveAttribute('aria-pressed', 'true')
  await app.back()
  await app.isAt('/main')
}

test('from 我的 a traveller reviews a finished order and finds the review in 我的发布', async ({ app }) => {
  await app.startLoggedIn()
  for (const step of ['我的', '待评价', '大象保护营半日']) await app.tap(step)
  await app.isAt('/me/orderInfo')
  await app.tap('去评价')
  await app.sees('套餐评价')
  await app.tap('发布')
  await app.sees('请输入评价内容')
  await app.fill('评价内容', '小象会自己卷走香蕉，孩子笑了一路。')
  await app.tap('发布')
  await app.sees('最低为0.5分')

  const stars = app.page.getByRole('slider', { name: '评分' })
  const { x = 0, y = 0, width = 0 } = (await stars.boundingBox()) ?? {}
  await app.page.touchscreen.tap(x + width * 0.85, y + 20)
  await expect(stars).toHaveValue('4.5')
  await app.tap('添加照片或视频')
  await app.chooseFile('选择照片')
  await expect(row(app, '删除第1项')).toBeVisible()

  await app.page.route(/upload/, (route) => route.abort(), { times: 1 })
  await app.tap('发布')
  await app.sees('上传文件失败')
  await app.cut('/mine/package/comment')
  await app.tap('发布')
  await app.sees(/没有收到结果/)
  await app.mend()
  await app.tap('发布')
  await app.sees('评价成功')
  await app.isAt('/me/orderInfo')
  await expect(row(app, '去评价')).toHaveCount(0)
  await app.back()
  await app.isAt('/reserve/orderList')
  await app.seesNo('大象保护营半日')
  await app.back()

  await app.tap('我的发布')
  const review = app.top.getByRole('article').first()
  await expect(review).toContainText('孩子笑了一路')
  await expect(review.getByRole('img', { name: '4.5分' })).toBeVisible()
  await expect(review.locator('img[src*="/file/"]')).toBeVisible()
  await app.tap('酒店')
  await app.sees('入住时间:')
  await app.seesNo('孩子笑了一路')
  await app.tap('成都浣花溪')
  await app.isAt('/home/details')
})

test('a traveller adds a tour and a note to the favourites, finds both in 我的收藏, and takes one out', async ({
  app,
}) => {
  await app.startLoggedIn()
  await addToFavourites(app, '/packageInfo', 1)
  await addToFavourites(app, '/strategy/strategyInfo', 2)
  for (const step of ['我的', '我的收藏', '攻略']) await app.tap(step)
  await expect(row(app, '雨停了十分钟')).toBeVisible()
  await app.tap('套餐')

  const tour = row(app, '攀牙湾长尾船')
  await expect(tour).toContainText('399')
  await app.swipe(tour, -120)
  await tour.click({ position: { x: 200, y: 40 } })
  await app.isAt('/me/myLike')
  await expect(row(app, '取消收藏').first()).not.toBeInViewport()
  await app.swipe(tour, -120)
  await row(app, '取消收藏').first().click()
  await app.tap('确定')
  await app.sees('取消成功')
  await expect(tour).toHaveCount(0)
})

test('a favourite removed on its own page leaves the list, even if reloading fails', async ({ app }) => {
  await app.startLoggedIn('/me/myLike')
  await app.answer('/mine/favorite?type=6', { result: [], total: 0 })
  await app.tap('指南')
  await app.swipe(app.top.getByRole('status').filter({ hasText: '暂无收藏', visible: true }), 150)
  await app.tap('红帆木船夜航')
  await app.isAt('/home/ship/info')
  await star(app).click()
  await expect(star(app)).toHaveAttribute('aria-pressed', 'false')
  await app.cut('/mine/favorite')
  const lost = app.page.waitForEvent('requestfailed', (request) => request.url().includes('/mine/favorite'))
  await app.back()
  await app.isAt('/me/myLike')
  await lost
  await app.mend()
  // The list couldn't be read again and still shows the ferry. Removing it there must not add it to the favourites again.
  await app.swipe(row(app, '红帆木船夜航'), -120)
  await row(app, '取消收藏').first().click()
  await app.tap('确定')
  await app.seesNo('红帆木船夜航')
  await app.sees('攀牙湾长尾船小团')
})

test("the tab key uncovers a row's action, and covers it again on its way", async ({ app }) => {
  await app.startLoggedIn('/me/myLike')
  const action = row(app, '取消收藏').first()
  await row(app, '圣托里尼').press('Tab')
  await expect(action).toBeInViewport()
  await app.page.keyboard.press('Shift+Tab')
  await expect(action).not.toBeInViewport()
  await app.page.keyboard.press('Enter')
  await app.isAt('/packageInfo')
})
