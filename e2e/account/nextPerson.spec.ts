import { expect, test } from '../support/journey.ts'
import type { Traveller } from '../support/Traveller.ts'

/** Somebody else logs in on another tab, while a request of this one hangs. */
async function changePerson(app: Traveller) {
  const other = await app.otherTab()
  await other.startLoggedIn('/main', undefined, '13800138001')
  await app.isAt('/main')
}

test('feedback whose picture is still going up is sent for nobody else', async ({ app, page }) => {
  const sent: string[] = []
  page.on('request', (request) => sent.push(new URL(request.url()).pathname))
  const arrive = await app.holdUp('/file/uploads')
  await app.startLoggedIn('/main')
  await app.visit('/FeedbackPage')
  await app.fill('反馈内容', '字太小')
  await app.tap('添加照片')
  await app.chooseFile('选择照片')
  await app.tap('下一步')
  await changePerson(app)
  arrive()
  await page.waitForTimeout(2000)
  expect(sent).not.toContain('/main/user/feedback')
  await app.seesNo('失败')
})

test('a draft whose pictures are still being copied stays with its writer', async ({ app, page }) => {
  await app.startLoggedIn('/main')
  await app.visit('/me/my_main_page', 1)
  await app.tap('攻略(4)', '夜市扫货清单')
  await app.fill('正文', '先尝再买。')
  const arrive = await app.holdUp('/picture/')
  await app.back()
  await app.tap('保存')
  await changePerson(app)
  arrive()
  await page.waitForTimeout(2000)
  await app.visit('/me/my_main_page', 2)
  await app.sees('攻略(')
  await app.tap('攻略(')
  await app.seesNo('夜市扫货清单')

  await app.startLoggedIn('/me/my_main_page', 1)
  await app.tap('攻略(5)')
  await app.top.getByRole('button', { name: '夜市扫货清单' }).filter({ hasText: '草稿' }).tap()
  await expect(app.top.getByRole('button', { name: '第1张图片' })).toBeVisible()
})
