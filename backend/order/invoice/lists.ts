import type { Paged } from '../../../src/service/api/common.ts'
import type { InvoiceOrderData, InvoiceRecord, OfDate } from '../../../src/service/api/invoice.ts'
import type * as api from '../../../src/service/MainService.ts'
import { wasPaid } from '../../../src/service/model/orderStage.ts'
import { formatFixed } from '../../../src/util/money.ts'
import { type AnswerTo, type Call, type Endpoints, refuse } from '../../base/endpoint.ts'
import type { Account } from '../../base/people.ts'
import { newestFirst } from '../../base/time.ts'
import { type Order, orders } from '../store.ts'
import { type Coverage, coverageOf, currentCoverage, hasRefund } from './coverage.ts'
import type { KeptInvoice } from './seed/invoices.ts'
import { fileOf, invoices, ordersOf, ownInvoice } from './store.ts'

const isInvoiced = ({ invoice_id }: Order) => invoice_id !== undefined

/** Nothing was paid for a gift. */
export const isInvoiceable = (order: Order) =>
  wasPaid(order) && !hasRefund(order) && !isInvoiced(order) && !order.pid && !order.deleted

/** The orders that a request names by their `id`, each once. */
export const namedOrders = ({ id: user_id }: Account, ids: string[]): Order[] =>
  [...new Set(ids.map(Number))].map((id) => orders.first({ id, user_id }) ?? refuse('订单不存在'))

const dayOf = ({ created_at }: { created_at: string }) => created_at.slice(0, 10)

/** A page of rows, under the days that they were made on. `total` still counts the rows. */
function byDay<Kept extends { created_at: string }, Row>(
  { result, total }: Paged<Kept>,
  rowOf: (kept: Kept) => Row,
): Paged<Required<OfDate<Row>>> {
  const days: { time: string; data: Row[] }[] = []
  for (const kept of result) {
    if (days.at(-1)?.time !== dayOf(kept)) days.push({ time: dayOf(kept), data: [] })
    days.at(-1)?.data.push(rowOf(kept))
  }
  return { result: days, total }
}

function orderRow({ id, order_id, created_at, amount, product_type, product_id }: Order): InvoiceOrderData {
  return { id, order_id, created_at, amount: formatFixed(amount), product_type, product_id }
}

function readFilter({ number, text }: Call): (order: Order) => boolean {
  const isInTab = number('status', 0) === 1 ? isInvoiceable : (order: Order) => isInvoiced(order) && !order.deleted
  const types = text('product_type', '').split(',').filter(Boolean).map(Number)
  const [first, last] = [text('start_time', ''), text('end_time', '')]
  return (order) =>
    isInTab(order) &&
    (types.length === 0 || types.includes(order.product_type)) &&
    dayOf(order) >= first &&
    (!last || dayOf(order) <= last)
}

const standingOf = (invoice: KeptInvoice) => ({
  status: Number(invoice.isIssued),
  amount: formatFixed(currentCoverage(invoice).amount),
  email: invoice.email,
  file: fileOf(invoice),
})

const describeCoverage = ({ order_ids, amount }: Coverage) => ({
  order_num: order_ids.length,
  order_id: order_ids[0] ?? 0,
  amount: formatFixed(amount),
})

function invoiceRecord(invoice: KeptInvoice): InvoiceRecord {
  const { order_id, created_at, product_type } = orders.find(invoice.order_ids[0] ?? 0) ?? refuse('订单不存在')
  return { ...standingOf(invoice), invoice_id: invoice.id, order_id, created_at, product_type }
}

export const endpoints: Endpoints = {
  'GET /invoice/order/list': (call): AnswerTo<typeof api.getInvoiceOrderData> => {
    const leads = ({ id }: Order) => Number(id === call.number('id', 0))
    const found = newestFirst(orders.list({ user_id: call.account.id }).filter(readFilter(call)))
    return byDay(call.page(found.toSorted((one, other) => leads(other) - leads(one))), orderRow)
  },

  'POST /invoice/order/ids': ({ account, list }): AnswerTo<typeof api.getInvoiceIncludeOrder> => ({
    result: namedOrders(account, list('ids')).map((order) => ({ ...orderRow(order), is_open: isInvoiceable(order) })),
  }),

  'GET /invoice/orders': ({ account, page }): AnswerTo<typeof api.getInvoiceRecordData> =>
    byDay(page(newestFirst(invoices.list({ user_id: account.id }))), invoiceRecord),

  'GET /invoice/details': ({ account, number }): AnswerTo<typeof api.getInvoiceDetails> => {
    const invoice = ownInvoice(account, number('id'))
    const { genre, type, name, content, remarks, created_at } = invoice
    const covered = describeCoverage(currentCoverage(invoice))
    const renewed = describeCoverage(coverageOf(ordersOf(invoice)))
    return {
      ...standingOf(invoice),
      ...covered,
      renewed,
      genre,
      type,
      head_info: { name },
      content,
      remarks,
      created_at,
    }
  },
}
