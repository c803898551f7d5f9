import { expect, test } from '../support/journey.ts'

/** A name, the orders to review, the money, the points and the days checked in. */
const ofTheUser = ['林小满', /^28$/, '￥268.50', '2860', '已签到6天']

test('the me tab shows what waits for its user, and nothing of it once the account is gone', async ({ app }) => {
  await app.start('/main/main/me')
  await app.tap('登录/注册')
  await app.login('13800138000')
  for (const own of ofTheUser) await app.sees(own)

  await app.operator.press('账号', '13800138000', '停用')
  await app.tap('积分商城')
  await app.sees('你的账户已被删除或禁用')
  await app.tap('取消')
  await app.sees('登录/注册')
  for (const own of ofTheUser) await app.seesNo(own)
})

test('a user’s pages and searches disappear at another login or when the account is deleted', async ({ app }) => {
  await app.startLoggedIn()
  await app.visit('/SearchInfoPage', '蜜月去哪')
  await app.isAt('/SearchInfoPage')
  await app.visit('/search')
  await app.sees('蜜月去哪')
  await app.visit('/me/myContact')
  await app.sees('陈屿')

  await app.login('13800138001')
  await app.isAt('/main')
  await app.visit('/search')
  await app.sees('皮皮岛')
  await app.seesNo('蜜月去哪')
  await app.visit('/me/myContact')
  await app.isAt('/me/myContact')
  await app.seesNo('陈屿')

  await app.operator.press('账号', '13800138001', '停用')
  // The app hears within ten seconds that the account is disabled, and opens the dialog with this button.
  await app.tap('取消')
  await app.isAt('/main')
})

test('all tabs of the browser follow a login and a logout', async ({ app }) => {
  await app.start('/main/main/me')
  const other = await app.otherTab()
  await other.start('/main/main/me')
  await other.tap('登录/注册')
  await app.login()
  await other.isAt('/main/main/me')
  for (const own of ofTheUser) await other.sees(own)

  await app.visit('/me/myContact')
  await app.sees('陈屿')
  await other.tap('设置', '退出当前账号', '退出')
  await app.isAt('/main/main/me')
  await app.sees('登录/注册')
  for (const own of ofTheUser) await app.seesNo(own)
})

test('a login that the back end has forgotten ends, and what visitors may do goes on', async ({ app }) => {
  const refused: string[] = []
  app.page.on('response', (response) => response.status() === 401 && refused.push(response.url()))
  await app.leave()
  await app.page.evaluate(() => localStorage.setItem('loginToken', 'forgotten'))
  await app.start('/main/main/me')
  await app.sees('登录已失效，请重新登录')
  await app.sees('登录/注册')
  await app.visit('/packageInfo', 1)
  await app.sees('选择线路')
  expect(refused.length).toBeLessThan(10)
})
