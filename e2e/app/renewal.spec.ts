import { expect, test } from '../support/journey.ts'
import type { Traveller } from '../support/Traveller.ts'

const TO_CONFIRM = 2
/** Points goods that bring money to the wallet. */
const ENVELOPE = 17

const row = (app: Traveller, words: string) => app.page.getByRole('article').filter({ hasText: words, visible: true })

test.describe('the list follows what the page of an order has read', () => {
  for (const { title, desk, number, step, now } of [
    { title: '落日双体帆船晚餐', desk: '订单', number: '8800211002', step: '确认订单', now: '商家已确认，等待出行' },
    { title: '清迈', desk: '机票', number: '8800215003', step: '出票', now: '机票已出票,等待出行' },
  ])
    test(title, async ({ app }) => {
      await app.startLoggedIn('/reserve/orderList', TO_CONFIRM)
      await expect(row(app, title)).toHaveCount(1)
      await app.operator.press(desk, number, step)
      await app.tap(title)
      await app.sees(now)
      await app.back()
      await expect(row(app, title)).toHaveCount(0)
    })
})

test('money that arrives shows wherever one goes back to', async ({ app }) => {
  await app.startLoggedIn('/main/main/me')
  const wallet = app.page.getByRole('button', { name: '我的钱包' })
  await expect(wallet).toContainText(/￥\d/)
  const before = await wallet.innerText()
  await app.visit('/PointsGoodsDetailsPage', ENVELOPE)
  await app.tap('立即兑换')
  await app.tapIn(app.sheet, '立即兑换')
  await app.sees('恭喜您兑换成功~ !')
  await app.tapIn(app.sheet, '确定')
  await app.back()
  await expect(wallet).not.toHaveText(before)
})
