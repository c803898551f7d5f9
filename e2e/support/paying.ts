import { expect } from './journey.ts'
import type { Traveller } from './Traveller.ts'

export const amountDue = (app: Traveller) => app.page.getByRole('status', { name: '应付金额' })

export const yuanDue = async (app: Traveller) => Number((await amountDue(app).innerText()).slice(1))

/** From the button of an order form to the paid order. The provider must ask for what the form showed. */
export async function pay(app: Traveller, button: '立即支付' | '前往付款') {
  const due = await amountDue(app).innerText()
  await app.tap(button)
  const [tab] = await Promise.all([app.page.context().waitForEvent('page'), app.tap('微信支付')])
  await expect(tab.getByText(due)).toBeVisible()
  await tab.getByRole('button', { name: '确认支付' }).tap()
  await app.sees(button === '立即支付' ? '查看订单' : '查看行程')
}
