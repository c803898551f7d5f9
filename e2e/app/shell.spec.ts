import { expect, test } from '../support/journey.ts'

test('the tabs keep their places, and the back key leads home', async ({ app }) => {
  await app.start()
  await app.sees(/销量/)
  await app.scroll(2000)
  await app.sees('顶部')
  await app.tap('我的')
  await app.sees('我的订单')
  await app.seesNo('顶部')
  await app.back()
  await app.seesNo('我的订单')
  await app.tap('顶部')
  await app.sees('首页')
  await app.sees('搜索想找的内容')
})

test('start dialogs open in turn; the back key closes them, then pages, then the app', async ({ app }) => {
  const popUps = app.page.getByRole('dialog')
  await app.startLoggedIn('/main', undefined, 'nanfeng@example.com')
  await app.mend()
  await app.answer('/v1/getVersion', { version_code: 99_999 })
  await app.open()
  await expect(popUps).toContainText(['手机号验证'])
  await app.sees(/销量/)
  await expect(popUps).toHaveCount(1)
  await app.tap('取消')
  await app.isAt('/login')
  for (const offer of ['暂不升级', '残忍拒绝']) {
    await app.back()
    await expect(popUps).toContainText([offer])
  }
  await app.back()
  await expect(popUps).toHaveCount(0)

  await app.tap('视频')
  await app.tap('我点赞的')
  await app.isAt('/login')
  await app.back()
  await expect(app.page.getByRole('tab', { name: '视频推荐' })).toHaveAttribute('aria-selected', 'true')
  await app.back()
  await app.sees('搜索想找的内容')
  await app.back()
  await app.sees('再按一次退出')
  await app.back()
  await app.seesNo('搜索想找的内容')
})

test('a new coupon waits for the login and is received once', async ({ app }) => {
  const sent = (path: string) => app.page.waitForRequest((request) => request.url().includes(path))
  let received = 0
  app.page.on('request', (request) => {
    if (request.url().endsWith('/coupon/receive')) received++
  })

  await app.start()
  await app.mend()
  await app.open()
  await app.tap('立即领取')
  await app.isAt('/login')
  await app.login()
  await app.page.getByRole('button', { name: '立即领取' }).dblclick()
  await app.sees('领取成功')
  await app.seesNo('残忍拒绝')
  expect(received).toBe(1)

  // At the next start the user has the coupon already, so the app doesn't offer it.
  await Promise.all([sent('/coupon/user_show?position=2'), app.open()])
  await app.sees('首页')
  await app.seesNo('残忍拒绝')
})

test('a new version is offered and downloaded', async ({ app }) => {
  await app.start()
  await app.operator.press('应用版本', '1.0.0', '发布新版本')
  await app.open()
  await app.sees('V1.0.1')
  const download = app.page.waitForEvent('download')
  await app.tap('立即升级')
  await app.sees('正在努力下载中')
  expect((await download).suggestedFilename()).toBe('mucheng-1.0.1.apk')
  await app.seesNo('V1.0.1')
})
