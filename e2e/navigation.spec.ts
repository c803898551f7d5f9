import { test } from './journey.ts'

test('a guarded page asks to log in first, and is not opened afterwards', async ({ app }) => {
  await app.start()
  await app.tap('我的钱包')
  await app.sees('登录/注册')
  await app.login()
  await app.sees('我的钱包')
  await app.tap('我的钱包')
  await app.sees('MyWalletPage')
})

test('the back key closes what lies on top, one by one', async ({ app }) => {
  await app.start()
  for (const name of ['/search', '/setting', '/setting/about']) await app.visit(name)
  await app.sees('AboutPage')
  await app.back()
  await app.sees('SettingPage')
  await app.tap('客服')
  await app.sees('在线客服')
  await app.back()
  await app.seesNo('在线客服')
  await app.sees('SettingPage')
  await app.back()
  await app.sees('SearchPage')
  await app.back()
  await app.sees('我的钱包')
})

test('a disabled account is logged out; only the first time a question follows', async ({ app }) => {
  await app.start()
  await app.login('13800138000')
  await app.operator.press('账号', '13800138000', '停用')
  await app.open()
  await app.tap('去登录')

  await app.login('13800138001')
  await app.operator.press('账号', '13800138001', '停用')
  await app.open()
  await app.page.waitForFunction(() => !localStorage.getItem('loginToken'))
  await app.tap('我的钱包')
  await app.sees('登录/注册')
})
