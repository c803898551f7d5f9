import { companyFields, InvoiceGenre } from '../../../src/service/model/invoiceKinds.ts'
import { formatFixed } from '../../../src/util/money.ts'
import type { Action, Line, StaffTable } from '../../base/operator.ts'
import { newestFirst } from '../../base/time.ts'
import type { Order } from '../store.ts'
import { annul, currentCoverage, dropRefunded, hasRefund } from './coverage.ts'
import type { KeptInvoice } from './seed/invoices.ts'
import { invoices, mail, ordersOf, sentInvoices } from './store.ts'

const linesOf = (...texts: (string | undefined)[]): Line[] => texts.flatMap((text) => (text ? { text } : []))

/** A refund leaves an issued invoice as it is, so the staff must see it. */
const numberOf = (order: Order) => (hasRefund(order) ? `${order.order_id}（有退款）` : order.order_id)

const issue = (invoice: KeptInvoice) => mail(invoices.change(dropRefunded(invoice), { isIssued: true }), invoice.email)

function actionsOn(invoice: KeptInvoice): Record<string, Action> {
  const covered = ordersOf(invoice)
  if (covered.every(hasRefund)) return { 作废: () => annul(invoice) }
  if (!invoice.isIssued) return { 开具发票: () => issue(invoice) }
  return covered.some(hasRefund) ? { 按余下订单重开: () => issue(invoice) } : {}
}

const invoiceTable: StaffTable = {
  title: '发票',
  columns: ['订单号', '抬头', '内容', '金额', '邮箱', '状态'],
  rows: () =>
    newestFirst(invoices.list()).map((invoice) => ({
      id: invoice.id,
      cells: [
        linesOf(...ordersOf(invoice).map(numberOf)),
        linesOf(invoice.name, ...companyFields.map(({ key }) => invoice[key])),
        linesOf(invoice.genre === InvoiceGenre.special ? '专用发票' : '普通发票', invoice.content, invoice.remarks),
        `￥${formatFixed(currentCoverage(invoice).amount)}`,
        invoice.email,
        invoice.isIssued ? '已开票' : '待开票',
      ],
      actions: actionsOn(invoice),
    })),
}

const mailTable: StaffTable = {
  title: '发票邮件',
  columns: ['时间', '收件人', '抬头和附件'],
  rows: () =>
    sentInvoices
      .list()
      .toReversed()
      .map(({ id, sent_at, to, name, url }) => ({
        id,
        cells: [sent_at, to, [{ text: name, files: [{ name: '发票.png', url }] }]],
      })),
}

export const staffTables = [invoiceTable, mailTable]
