import { formatDecimal, formatFixed } from '../../src/util/money.ts'
import { addPersonalTitle, submitInvoice, writeReview } from '../support/afterSale.ts'
import { expect, test } from '../support/journey.ts'
import { yuan } from '../support/paying.ts'
import { BUYER, PHONE, type ProductJourney, type Purchase, productJourneys } from '../support/productJourneys.ts'
import type { Traveller } from '../support/Traveller.ts'

const REVIEW = '从下单到结束都很顺利，下次还来。'

async function buy(app: Traveller, journey: ProductJourney): Promise<Purchase> {
  await journey.open(app)
  return journey.buy(app)
}

/** Finds the newest order in its list and opens its page. Both must show what was paid. */
async function openOrder(app: Traveller, journey: ProductJourney, { number, amount }: Purchase, state: string) {
  const paid = new RegExp(`(实付金额：|实付款：?|应付款)[￥¥]${formatFixed(amount)}`)
  await journey.openList(app)
  const row = app.top.getByRole('article').first()
  await expect(row).toContainText(state)
  await expect(row).toContainText(paid)
  await row.getByRole('button').first().tap()
  await app.isAt(journey.orderPage)
  await expect(app.top).toContainText(number)
  await expect(app.top).toContainText(paid)
}

async function review(app: Traveller, { amount }: Purchase) {
  await app.tap('去评价')
  await app.sees(`实付款 ${yuan(amount)}`)
  await writeReview(app, REVIEW)
  await app.sees('交易已完成')
}

/** The page of a flight or a custom trip has no link to the invoices: customer service has one. */
async function invoice(app: Traveller, journey: ProductJourney, { number, amount }: Purchase) {
  if (journey.isReviewed) await app.tap('更多', '申请发票')
  else await app.tap('客服', '在线客服', '发票在哪里申请？', '申请发票')
  await app.tap('订单开票')
  if (!journey.isReviewed) await app.tap('全选')
  await expect(app.top.getByRole('button', { name: number, pressed: true })).toContainText(journey.product)
  await app.tap('去开票')
  await app.sees(`1个订单， 共${formatDecimal(amount)}元`)
  await addPersonalTitle(app, BUYER)
  await submitInvoice(app, 'sanfeng@example.com')
  await app.operator.press('发票', number, '开具发票')

  for (const page of ['/me/order/invoice/order', '/me/order/invoice']) {
    await app.back()
    await app.isAt(page)
  }
  if (journey.isReviewed) {
    await app.back()
    await app.isAt(journey.orderPage)
    await app.tap('更多', '查看发票')
  } else await app.tap('发票记录', number)
  await app.sees(`发票金额${formatFixed(amount)}元`)
  await app.sees('发票下载和重发')
  await app.tap('所含行程', number)
  await app.isAt(journey.orderPage)
}

for (const journey of productJourneys) {
  test(`${journey.product}: a newcomer has one order refunded, and takes a second to its invoice`, async ({ app }) => {
    test.slow()
    await app.start()
    await app.login(PHONE)
    await journey.prepare?.(app)

    const regretted = await buy(app, journey)
    await openOrder(app, journey, regretted, journey.states.paid)
    await journey.refund(app, regretted)
    await openOrder(app, journey, regretted, journey.states.refunded)
    await app.sees(journey.refundedWords(regretted))

    const kept = await buy(app, journey)
    await journey.fulfil(app, kept)
    await openOrder(app, journey, kept, journey.states.fulfilled)
    if (journey.isReviewed) await review(app, kept)
    await invoice(app, journey, kept)

    if (!journey.isReviewed) return
    await journey.open(app)
    await expect(app.top).toContainText(REVIEW)
  })
}
