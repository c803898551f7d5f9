import type { Page } from '@playwright/test'
import { expect, test } from '../support/journey.ts'
import type { Traveller } from '../support/Traveller.ts'

const PICTURE = 'public/app-icon.png'

/** Somebody else logs in on another tab, while a request of this one hangs. */
async function changePerson(app: Traveller, tab: Page) {
  const data = { phone: '13800138001', password: 'Mucheng@123', method: 2 }
  await tab.goto(`${app.page.url()}app-icon.png`)
  const answer = await tab.request.post(`${app.page.url()}main/account/login`, { data })
  await tab.evaluate((token) => localStorage.setItem('loginToken', token), (await answer.json()).data.token)
  await app.isAt('/main')
}

/** Holds back what is asked for below a path, until the returned function is called. */
async function holdLine(page: Page, path: string): Promise<() => void> {
  let arrive = () => {}
  const line = new Promise<void>((resolve) => {
    arrive = resolve
  })
  await page.route(path, (route) => line.then(() => route.fallback()))
  return arrive
}

test('feedback whose picture is still going up is sent for nobody else', async ({ app, page, context }) => {
  const sent: string[] = []
  page.on('request', (request) => sent.push(new URL(request.url()).pathname))
  const arrive = await holdLine(page, '**/file/uploads')
  await app.startLoggedIn('/main')
  await app.visit('/FeedbackPage')
  await app.fill('反馈内容', '字太小')
  const chooser = page.waitForEvent('filechooser')
  await app.tap('添加照片', '选择照片')
  await (await chooser).setFiles(PICTURE)
  await app.tap('下一步')
  await changePerson(app, await context.newPage())
  arrive()
  await page.waitForTimeout(2000)
  expect(sent).not.toContain('/main/user/feedback')
  await app.seesNo('失败')
})

test('a draft whose pictures are still being copied stays with its writer', async ({ app, page, context }) => {
  await app.startLoggedIn('/main')
  await app.visit('/me/my_main_page', 1)
  await app.tap('攻略(4)', '夜市扫货清单')
  await app.fill('正文', '先尝再买。')
  const arrive = await holdLine(page, '**/picture/**')
  await app.back()
  await app.tap('保存')
  await changePerson(app, await context.newPage())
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
