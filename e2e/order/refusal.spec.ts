import { expect, test } from '../support/journey.ts'

test.use({ viewport: { width: 375, height: 667 } })

test('a refusal in the price details leads to the box that it names, at the end of the form', async ({ app }) => {
  await app.startLoggedIn()
  await app.tap('机票', '搜索机票', '只看直飞')
  await app.seesNo(/中转|经停/)
  await app.top.getByRole('list', { name: '航班' }).getByRole('button').first().tap()
  await app.tap('林小满')
  const agreement = app.top.getByText('我已阅读并同意')
  await expect(agreement).not.toBeInViewport()
  await app.tap('明细')
  await app.tapIn(app.sheet, '前往付款')
  await app.sees('请先阅读并同意协议')
  await expect(agreement).toBeInViewport({ ratio: 1 })
})

test('a refusal at the end of a form leads back up to the field that it names', async ({ app }) => {
  await app.startLoggedIn('/NewAddContact')
  await app.fill('邮箱', 'sanfeng@example.com')
  await app.scroll(1000)
  const name = app.page.getByLabel('中文姓名')
  await expect(name).not.toBeInViewport()
  await app.tap('确认保存')
  await app.sees('请输入姓名')
  await expect(name).toBeInViewport({ ratio: 1 })
})
