import type * as api from '../../../src/service/MainService.ts'
import { HeadType, InvoiceGenre, InvoiceTitleType, titleTypeFor } from '../../../src/service/model/invoiceKinds.ts'
import { StringUtil } from '../../../src/util/text.ts'
import { type AnswerTo, type Call, type Endpoints, refuse } from '../../base/endpoint.ts'
import { picture } from '../../base/picture.ts'
import { mustBeShown, refuseChanged } from '../../base/shown.ts'
import { moment } from '../../base/time.ts'
import { type Order, orders } from '../store.ts'
import { coverageOf, dropRefunded } from './coverage.ts'
import { isInvoiceable, namedOrders } from './lists.ts'
import { type KeptInvoice, USUAL_CONTENT } from './seed/invoices.ts'
import { invoices, mail, ownInvoice } from './store.ts'
import { ownTitle, readCompany } from './titles.ts'

const ATTENTION = [
  '1. 发票金额为订单实付金额，不含优惠券抵扣。',
  '2. 电子发票将在 3 个工作日内开具并发送到您的邮箱，请核对抬头和邮箱地址。',
  '3. 更多说明请阅读《%s》',
].join('\n')

const readEmail = ({ text }: Call) => (StringUtil.isEmail(text('email', '')) ? text('email') : refuse('邮箱地址不正确'))

/** All of an application but its orders. */
function readApplication(call: Call): Omit<KeptInvoice, 'id' | 'order_ids' | 'amount'> {
  const { account, number, text } = call
  const { name, type } = ownTitle(account, number('head_id'))
  if (type !== titleTypeFor(number('genre'), number('type'))) refuseChanged('发票抬头与发票类型不符')
  mustBeShown(call, 'shown_title', name, '发票抬头已在别处修改')
  return {
    ...readCompany(call, type),
    user_id: account.id,
    genre: type === InvoiceTitleType.special ? InvoiceGenre.special : InvoiceGenre.ordinary,
    type: type === InvoiceTitleType.personal ? HeadType.person : HeadType.company,
    name,
    content: text('content', USUAL_CONTENT),
    remarks: text('remarks', ''),
    email: readEmail(call),
    created_at: moment(),
    isIssued: false,
  }
}

function apply(call: Call, covered: Order[]): KeptInvoice {
  if (!covered.every(isInvoiceable)) refuseChanged('有订单已不能开票，请核对后重新提交')
  const invoice = invoices.add({ ...readApplication(call), ...coverageOf(covered) })
  for (const order of covered) orders.change(order, { invoice_id: invoice.id })
  return invoice
}

/**
 * Has an issued invoice made out anew. It keeps its id and all its orders but the refunded ones, even if only some are
 * `named`.
 */
function reapply(call: Call, named: Order[]): KeptInvoice {
  const invoice = ownInvoice(call.account, call.number('id'))
  if (!invoice.isIssued) refuseChanged('发票尚未开具')
  if (named.some(({ invoice_id }) => invoice_id !== invoice.id)) refuseChanged('订单不属于这张发票')
  return invoices.change(dropRefunded(invoice), readApplication(call))
}

export const endpoints: Endpoints = {
  'POST /invoice/draw_bill': (call): AnswerTo<typeof api.invoiceApply> => {
    const named = namedOrders(call.account, call.list('order_ids'))
    if (named.length === 0) refuse('请选择订单')
    return { id: (call.number('id', 0) ? reapply : apply)(call, named).id }
  },

  'GET /invoice/email': (call) => mail(ownInvoice(call.account, call.number('id')), readEmail(call)),

  'GET /invoice/example': (): AnswerTo<typeof api.getInvoiceExample> => ({ image: picture('invoice-example') }),

  'GET /invoice/look_out': (): AnswerTo<typeof api.getAttentionString> => ({
    content: ATTENTION,
    key_word: '沐程发票使用说明',
  }),
}
