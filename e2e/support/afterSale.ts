import type { Traveller } from './Traveller.ts'

/** Fills in the open review of an order, and sends it. */
export async function writeReview(app: Traveller, words: string) {
  await app.page.getByRole('slider', { name: '评分' }).fill('5')
  await app.fill('评价内容', words)
  await app.tap('发布')
}

/** Sends the open application for an invoice. */
export async function submitInvoice(app: Traveller, email: string) {
  await app.fill('邮箱地址', email)
  await app.tap('提交电子发票')
  await app.sees('开票信息确认')
  await app.tap('确定')
  await app.isAt('/InvoiceApplySuccessPage')
}

/** In an application for an invoice: adds a person's name to the saved titles, and chooses it. */
export async function addPersonalTitle(app: Traveller, name: string) {
  await app.tap('发票抬头', '添加常用发票抬头')
  await app.fill('填写发票抬头', name)
  await app.tap('保存')
}

/** Asks for a refund or rebooking of a flight. The notice that comes first can't be closed for five seconds. */
export async function beginTicketRequest(app: Traveller, button: '退款/退票' | '改签') {
  await app.tap(button)
  await app.tapIn(app.sheet, '我知道了')
}

export async function explainTicketRequest(app: Traveller, word: '退款' | '改签') {
  await app.page.getByLabel(`${word}原因:`).tap()
  await app.tap('航班延误或取消', '确定')
  await app.fill('联系电话', '13800138000')
  await app.fill('输入说明', '收到了航班取消的短信')
}
