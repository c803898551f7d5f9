import { expect, test } from '../support/journey.ts'
import type { Traveller } from '../support/Traveller.ts'

test('on a slow connection an address takes no corrections once it is being saved, and can be left', async ({
  app,
}) => {
  await app.startLoggedIn('/PointsDeliveryAddress')
  const answer = await app.holdUp('/address/update')
  await app.page.getByRole('button', { name: '修改地址' }).first().tap()
  await app.fill('详细地址', '龙井路 8 号')
  const field = app.page.getByLabel('详细地址')
  const { x = 0, y = 0 } = (await field.boundingBox()) ?? {}
  await app.tap('保存')
  await app.page.keyboard.type('01')
  await app.page.touchscreen.tap(x + 20, y + 10)
  await app.page.keyboard.type('02')
  await expect(field).toHaveValue('龙井路 8 号')
  await expect(app.top.getByRole('button', { name: '返回' })).toBeEnabled()
  await app.back()
  await app.sees('正在处理，确认离开？')
  await app.tap('继续等待')
  answer()
  await app.sees('修改成功')
  await app.sees('龙井路 8 号')
})

test('an address that is saved only after its form was left stands in the list', async ({ app }) => {
  await app.startLoggedIn('/PointsDeliveryAddress')
  await app.page.getByRole('button', { name: '修改地址' }).first().tap()
  await app.fill('详细地址', '龙井路 8 号')
  const answer = await app.holdUp('/address/details')
  await app.tap('保存')
  await app.back()
  await app.tap('离开')
  await app.look()
  answer()
  await app.sees('修改成功')
  await app.sees('龙井路 8 号')
})

test('a traveller who is edited on two phones keeps what either has changed', async ({ app, browser }) => {
  const editOn = async (phone: Traveller) => {
    await phone.startLoggedIn('/me/myContact')
    await phone.tap('曾秀兰')
    await expect(phone.page.getByLabel('邮箱')).toHaveValue('xiulan@example.com')
  }
  await editOn(app)
  const second = await app.otherPhone(browser)
  await editOn(second)
  await second.fill('港澳通行证', 'CB0000001')
  await second.tap('确认保存')
  await second.sees('港澳通行证：CB0000001')
  await second.page.close()

  await app.fill('邮箱', 'zeng@example.com')
  await app.tap('确认保存')
  await app.sees('港澳通行证：CB0000001')
  await app.tap('曾秀兰')
  await expect(app.page.getByLabel('邮箱')).toHaveValue('zeng@example.com')
})

test('a profile that is being saved is not saved for whoever logs in meanwhile', async ({ app }) => {
  await app.startLoggedIn('/main')
  await app.visit('/reserve/editUser')
  await app.fill('昵称', '小满在海边')
  const answer = await app.holdUp('/user/profile')
  await Promise.all([app.page.waitForRequest('**/user/profile'), app.tap('保存')])
  await app.back()
  await app.tap('离开')
  await app.visit('/setting')
  await app.tap('退出当前账号', '退出')
  await app.login('13800138001')
  answer()
  await app.page.waitForTimeout(1000)
  await app.visit('/reserve/editUser')
  await expect(app.page.getByLabel('昵称')).toHaveValue('阿杉慢慢走')
})
