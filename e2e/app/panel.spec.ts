import { expect, test } from '../support/journey.ts'

const TO_REVIEW = 4

test('a small panel closes at a tap on its anchor, and at a tap outside that still reaches the page', async ({
  app,
}) => {
  await app.startLoggedIn('/reserve/orderList', TO_REVIEW)
  const anchors = app.page.getByRole('button', { name: '更多' })
  const panels = app.page.getByText(/申请发票|查看发票/)
  await anchors.first().tap()
  await expect(panels).toHaveCount(1)
  await anchors.first().tap()
  await expect(panels).toHaveCount(0)

  await anchors.first().tap()
  await anchors.nth(1).tap()
  await expect(panels).toHaveCount(1)
  const [anchor, panel] = [await anchors.nth(1).boundingBox(), await panels.boundingBox()]
  expect(panel?.y).toBeGreaterThan(anchor?.y ?? Number.NaN)
})
