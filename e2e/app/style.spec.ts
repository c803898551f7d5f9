import { expect, test } from '../support/journey.ts'

test('a component of Vant leaves the looks of our own buttons alone', async ({ app }) => {
  await app.start()
  await expect(app.page.locator('.van-swipe').first()).toBeVisible()
  await expect(app.page.getByRole('button', { name: '首页' })).toHaveCSS('color', 'rgb(94, 188, 217)')
})

test.describe('on a wide phone', () => {
  test.use({ viewport: { width: 430, height: 932 } })

  test('the screens are laid out as they were designed, and scaled', async ({ app }) => {
    await app.start()
    await expect(app.page.locator('body')).toHaveCSS('width', '375px')
  })
})
