import type { InvoiceTitle } from '../../../src/service/api/invoice.ts'
import type * as api from '../../../src/service/MainService.ts'
import {
  type CompanyTexts,
  companyComplaint,
  companyTexts,
  InvoiceTitleType,
} from '../../../src/service/model/invoiceKinds.ts'
import { numbersIn } from '../../../src/util/record.ts'
import { keepOneDefault, ofAccount } from '../../base/belongings.ts'
import { type AnswerTo, type Call, type Endpoints, refuse, type Whole } from '../../base/endpoint.ts'
import type { Account } from '../../base/people.ts'
import { refuseChanged } from '../../base/shown.ts'
import { type KeptTitle, seededTitles } from './seed/invoices.ts'

export const invoiceTitles = ofAccount<KeptTitle>('invoiceTitles', seededTitles)

/** Somebody else's title is as unknown as a deleted one. */
export const ownTitle = (account: Account, id: number): KeptTitle =>
  invoiceTitles.first({ id, user_id: account.id }) ?? refuseChanged('发票抬头不存在')

/** The texts that a title or an invoice of this type must have; a person has none. */
export function readCompany({ text }: Call, type: InvoiceTitleType): CompanyTexts {
  const company = companyTexts((key) => (type === InvoiceTitleType.personal ? '' : text(key, '').trim()))
  const complaint = companyComplaint(company, type)
  return complaint ? refuse(complaint) : company
}

function readTitle(call: Call): Omit<KeptTitle, 'id'> {
  const { account, number, text } = call
  const type = numbersIn(InvoiceTitleType).find((one) => one === number('type')) ?? refuse('没有这种抬头类型')
  const name = text('name', '').trim() || refuse('发票抬头不能为空')
  return { user_id: account.id, type, name, is_default: number('default', 0) === 1, ...readCompany(call, type) }
}

const titleRecord = ({ user_id, is_default, ...title }: KeptTitle): Whole<InvoiceTitle> => ({
  ...title,
  default: Number(is_default),
})

const askedFor = ({ account, number }: Call) => ownTitle(account, number('id'))

export const endpoints: Endpoints = {
  'GET /invoice/head/list': ({ account, number, page }): AnswerTo<typeof api.invoiceTitle> => {
    const asked = number('genre', 0)
    const own = invoiceTitles
      .list({ user_id: account.id })
      .filter(({ type }) => !asked || type === asked)
      .toSorted((one, other) => Number(other.is_default) - Number(one.is_default) || other.id - one.id)
    return page(own, titleRecord)
  },

  'GET /invoice/head/details': (call): AnswerTo<typeof api.getInvoiceTitleInfo> => titleRecord(askedFor(call)),

  'POST /invoice/head/create': (call): AnswerTo<typeof api.createInvoiceTitle> => {
    const title = invoiceTitles.add(readTitle(call))
    keepOneDefault(invoiceTitles, title)
    return titleRecord(title)
  },

  'POST /invoice/head/update': (call) =>
    keepOneDefault(invoiceTitles, invoiceTitles.change(askedFor(call), readTitle(call))),

  'GET /invoice/head/delete': (call) => invoiceTitles.remove(askedFor(call)),
}
