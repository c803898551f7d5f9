import { expect, inDays, test } from '../support/journey.ts'

test('who comes back stands where they were, but never before an order that takes only a tap', async ({ app }) => {
  await app.showAdvert()
  await app.startLoggedIn()
  await app.visit('/packageInfo', 1)
  await app.tap(inDays(3), '立即预定')
  await app.isAt('/NewReserve')
  await app.sees('身份证：')
  await app.comeBack()
  await app.sees('选择线路')
  expect(await app.openPages()).toEqual(['/main', '/packageInfo'])

  await app.back()
  await app.sees('搜索想找的内容')
  await app.comeBack()
  await app.sees('跳过')
})
