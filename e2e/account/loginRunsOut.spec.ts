import { expect, test } from '../support/journey.ts'
import type { Traveller } from '../support/Traveller.ts'

/** The back end forgets the phone's login. The app hears of it at its next request, some seconds later. */
async function runOut({ page }: Traveller) {
  const old = await page.evaluate(() => localStorage.getItem('loginToken'))
  await page
    .context()
    .route('**/main/**', (route) =>
      route.request().headers().token === old ? route.fulfill({ status: 401, json: {} }) : route.fallback(),
    )
}

async function logInAgain(app: Traveller, phone: string) {
  await app.fill('手机号', phone)
  await app.tap('获取验证码')
  await app.fill('验证码', await app.operator.codeFor(phone))
  await app.tap('阅读并同意', '登录')
}

async function writeFeedback(app: Traveller) {
  await app.visit('/FeedbackPage')
  await app.fill('反馈内容', '字太小')
}

async function findFeedback(app: Traveller) {
  await app.visit('/FeedbackPage')
  await expect(app.page.getByLabel('反馈内容')).toHaveValue('字太小')
}

test('a post waits for its writer when their login has run out, and for nobody else', async ({ app, page }) => {
  await app.startLoggedIn()
  await app.visit('/StrategyPublish', {})
  await app.chooseFile('上传图片/视频')
  await app.fill('标题', '渡口的早晨')

  await runOut(app)
  await app.isAt('/login')
  await logInAgain(app, '13800138000')
  await app.isAt('/StrategyPublish')
  await expect(page.getByLabel('标题')).toHaveValue('渡口的早晨')
  await expect(page.getByRole('button', { name: '第1张图片' })).toBeVisible()

  await runOut(app)
  await app.isAt('/login')
  await app.back()
  await app.tap('去登录')
  await logInAgain(app, '13800138001')
  await app.isAt('/main')
  expect(await app.openPages()).toEqual(['/main'])

  await writeFeedback(app)
  await runOut(app)
  await app.isAt('/login')
  await app.back()
  await app.tap('离开')
  await app.isAt('/main')
  await app.tap('我的')
  await app.sees('登录/注册')
})

test('what is being written also waits when the login has run out in another tab first', async ({
  app,
  page,
  context,
}) => {
  await app.startLoggedIn()
  await app.visit('/me/order/invoice/title/add')
  await app.fill('发票抬头', '张三丰')
  const other = await context.newPage()
  await other.goto(page.url())
  await runOut(app)
  await expect.poll(() => page.evaluate(() => localStorage.getItem('loginToken'))).toBeNull()
  await logInAgain(app, '13800138000')
  await app.isAt('/me/order/invoice/title/add')
  await expect(page.getByLabel('发票抬头')).toHaveValue('张三丰')
})

test('who reloads on the login page goes on after it where they were, also with what they were writing', async ({
  app,
}) => {
  await app.startLoggedIn()
  await writeFeedback(app)
  await app.back()
  await app.visit('/reserve/orderList', 1)
  await runOut(app)
  await app.isAt('/login')
  await app.comeBack()
  await app.sees('登录已失效')
  await logInAgain(app, '13800138000')
  await app.isAt('/reserve/orderList')
  await findFeedback(app)
})

test('what was half-written when the browser ended is there after a new login, which no question covers', async ({
  app,
  page,
}) => {
  await app.startLoggedIn()
  await writeFeedback(app)
  const next = await app.otherTab()
  await runOut(app)
  await page.close()
  await next.start()
  await next.isAt('/login')
  await logInAgain(next, '13800138000')
  await next.isAt('/main')
  await findFeedback(next)
})

test('a friend’s link waits behind the login page, also through a reload', async ({ app, page }) => {
  await app.startLoggedIn()
  await writeFeedback(app)
  await app.answer('/advert/list?position=appStart', [])
  const next = await app.otherTab()
  await runOut(app)
  await next.page.goto(`${page.url()}?share=MS0x`)
  await page.close()
  await next.isAt('/login')
  await next.comeBack()
  await logInAgain(next, '13800138000')
  await next.isAt('/packageInfo')
  expect(await next.openPages()).toEqual(['/main', '/packageInfo'])
})
