import type { Locator } from '@playwright/test'
import { formatFixed } from '../../src/util/money.ts'
import { expect } from './journey.ts'
import type { Traveller } from './Traveller.ts'

/** "￥120.50", as amounts to pay are written. */
export const yuan = (amount: number) => `￥${formatFixed(amount)}`

/** The first price in a part of the screen, once it shows one. */
export async function priceIn(part: Locator): Promise<number> {
  const price = /[￥¥]\s*([\d.]+)/
  await expect(part).toContainText(price)
  return Number(price.exec(await part.innerText())?.[1])
}

export const amountDue = (app: Traveller) => app.top.getByRole('status', { name: '应付金额' })

export const yuanDue = (app: Traveller) => priceIn(amountDue(app))

/** Pays at the provider, who must ask for `due`, and comes back to the app. Returns the order's number. */
export async function payProvider(app: Traveller, due: number, button = '微信支付'): Promise<string> {
  const tab = await app.tapForTab(button)
  await expect(tab.getByText(yuan(due))).toBeVisible()
  const number = await tab.getByRole('definition').last().innerText()
  await tab.getByRole('button', { name: '确认支付' }).tap()
  // A busy Chromium can hang for good when a tab closes while its next page is coming.
  await expect(tab.getByText('返回沐程')).toBeVisible()
  await tab.close()
  await app.show('visible')
  await app.sees('支付成功')
  return number
}

export const IN_WECHAT = 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_5 like Mac OS X) MicroMessenger/8.0.49'

/** Pays in a browser without tabs, where the provider's page takes the app's place. */
export async function payInPlace(app: Traveller, button = '微信支付') {
  await app.tap(button)
  await app.sees('等待付款')
  await app.tap('前往支付')
  await app.page.getByRole('button', { name: '确认支付' }).tap()
  await app.page.getByRole('button', { name: '返回沐程' }).tap()
  await app.sees('支付成功')
  expect(app.page.context().pages()).toHaveLength(1)
}

/** Pays what the order form shows, which the provider must ask for, too. */
export async function pay(app: Traveller, button: '立即支付' | '前往付款' | '前往支付'): Promise<string> {
  const due = await yuanDue(app)
  await app.tap(button)
  return payProvider(app, due)
}

/** In the open sheet of coupons: claims one that is on offer, or chooses one's own. */
export async function tapCoupon(app: Traveller, section: '更多优惠' | '我的优惠券', name: string) {
  await app.page.getByRole('region', { name: section }).getByRole('article', { name }).getByRole('button').last().tap()
}
