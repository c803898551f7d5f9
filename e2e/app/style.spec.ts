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

test('where lines are counted there is only text, for WebKit also counts those of boxes', async ({ app }) => {
  await app.startLoggedIn('/home/hotel')
  await app.tap('卡塔椰风沙滩别墅')
  await app.isAt('/home/details')
  await app.sees('导航')
  const boxes = await app.page
    .locator('[class*=line-clamp] > *')
    .evaluateAll((parts) =>
      parts.filter((part) => getComputedStyle(part).display !== 'inline').map((part) => part.textContent),
    )
  expect(boxes).toEqual([])
})
