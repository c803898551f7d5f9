import { RefundStatus } from '../../../src/service/model/orderStage.ts'
import { addAmounts } from '../../../src/util/money.ts'
import { refuseChanged } from '../../base/shown.ts'
import { sellerOf } from '../life.ts'
import { type Order, orders } from '../store.ts'
import type { KeptInvoice } from './seed/invoices.ts'
import { invoiceFiles, invoices, ordersOf } from './store.ts'

export const hasRefund = (order: Order) =>
  order.refund_status !== RefundStatus.none || sellerOf(order)?.hasOwnRefund?.(order)

export type Coverage = Pick<KeptInvoice, 'order_ids' | 'amount'>

/** What an invoice over these orders says: money that was paid back belongs on none. */
export function coverageOf(list: Order[]): Coverage {
  const covered = list.filter((order) => !hasRefund(order))
  return { order_ids: covered.map(({ id }) => id), amount: addAmounts(...covered.map(({ amount }) => amount)) }
}

/** An issued invoice stays as it was, also if an order is refunded later. */
export const currentCoverage = (invoice: KeptInvoice): Coverage =>
  invoice.isIssued ? invoice : coverageOf(ordersOf(invoice))

function removeFiles({ id: invoice_id }: KeptInvoice): void {
  for (const file of invoiceFiles.list({ invoice_id })) invoiceFiles.remove(file)
}

function releaseOrders(list: Order[]): void {
  for (const order of list) orders.change(order, { invoice_id: undefined })
}

/** Takes the refunded orders off an invoice that is about to be issued, or applied for anew. */
export function dropRefunded(invoice: KeptInvoice): KeptInvoice {
  const covered = ordersOf(invoice)
  const coverage = coverageOf(covered)
  if (!coverage.order_ids.length) refuseChanged('发票所含的订单都已申请退款')
  releaseOrders(covered.filter(hasRefund))
  removeFiles(invoice)
  return invoices.change(invoice, coverage)
}

export function annul(invoice: KeptInvoice): void {
  releaseOrders(ordersOf(invoice))
  removeFiles(invoice)
  invoices.remove(invoice)
}
