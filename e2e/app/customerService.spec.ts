import { expect, test } from '../support/journey.ts'

test("the customer service's sheet asks until it has the numbers, keeps them and leads to the chat", async ({
  app,
}) => {
  const sheet = app.page.getByRole('dialog')
  await app.start()
  await app.login()
  await app.cut('/customer/service')
  await app.visit('/OnlyHtmlStringPage', '用户协议')
  await app.isAt('/OnlyHtmlStringPage')
  await app.tap('客服')
  await expect(sheet).toContainText('客服系统维护中')
  await app.back()
  await expect(sheet).toBeHidden()

  await app.mend()
  await app.answer('/customer/service', { tel: '400-123', net: '' })
  await app.tap('客服')
  const rows = sheet.getByRole('button', { name: /电话|客服/ })
  await expect(rows).toHaveText(['国内电话 400-123', '在线客服 (9:30-22:30)'])
  await app.back()
  await expect(sheet).toBeHidden()

  await app.cut('/customer/service')
  await app.tap('客服')
  await app.tap('在线客服')
  await app.isAt('/kefu/manualCustomerService')
  await expect(sheet).toHaveCount(0)
})
