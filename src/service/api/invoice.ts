import { FOLLOWS_UP, WITH_TOKEN, WRITES } from '../connection/BaseService'
import { main } from '../connection/main'
import { type States, seeStates } from '../connection/seeStates'
import type { CompanyKey, CompanyTexts, HeadType, InvoiceGenre, InvoiceTitleType } from '../model/invoiceKinds'
import type { ProductType } from '../model/kinds'
import { PAGE_SIZE, type Paged } from './common'

/** An order, as the invoice pages know it. */
export interface InvoiceOrderData {
  /** What a request for an invoice sends in `order_ids`. */
  id: number
  /** The number that travellers see. */
  order_id: string
  created_at: string
  amount: string
  product_type: ProductType
  product_id: number
}

/** The rows of one day. If they go on on the next page, that page begins with the same day again. */
export interface OfDate<Row> {
  time?: string | null
  data?: Row[] | null
}

export type InvoiceOrderQuery = {
  page?: number
  /** 1: orders without an invoice; none: those that have one. */
  status?: 1
  product_type?: ProductType[]
  /** Texts like "2024-05-01". */
  start_time?: string
  end_time?: string
  /** The order for which the user has opened the list: it comes first. */
  id?: number
}

export const getInvoiceOrderData = ({ page = 1, ...query }: InvoiceOrderQuery = {}) =>
  main.get<Paged<OfDate<InvoiceOrderData>>>(
    '/invoice/order/list',
    {
      page,
      page_size: PAGE_SIZE,
      ...query,
      product_type: query.product_type?.join(',') || undefined,
      start_time: query.start_time || undefined,
      end_time: query.end_time || undefined,
    },
    WITH_TOKEN,
  )

interface NamedOrder extends InvoiceOrderData {
  /** It can be put on a new invoice: it was neither refunded nor invoiced. */
  is_open?: boolean
}

export const getInvoiceIncludeOrder = (parameters: { ids: number[] }) =>
  main.post<{ result?: NamedOrder[] }>('/invoice/order/ids', parameters, WITH_TOKEN)

type InvoiceFields = Partial<CompanyTexts> & {
  /** The invoice that this one replaces. */
  id?: number
  order_ids: number[]
  genre: InvoiceGenre
  type: HeadType
  /** The saved title, and its name as the form showed it. If the title has been renamed since, the back end refuses. */
  head_id: number
  shown_title: string
  content: string
  email: string
  remarks?: string
}

/** The form is filled from a saved title or an earlier invoice, which have null for what they lack. */
export type InvoiceApplication = { [Key in keyof InvoiceFields]: InvoiceFields[Key] | null }

/**
 * The form can hold fields that the back end doesn't take, so each that it takes is named here. It takes no null, and
 * wants the last five even when they are empty.
 */
export const invoiceApply = (form: InvoiceApplication) =>
  main.post<{ id?: number }>(
    '/invoice/draw_bill',
    {
      id: form.id ?? undefined,
      order_ids: form.order_ids ?? undefined,
      genre: form.genre ?? undefined,
      type: form.type ?? undefined,
      head_id: form.head_id ?? undefined,
      shown_title: form.shown_title ?? undefined,
      content: form.content ?? undefined,
      email: form.email ?? undefined,
      company_tax_number: form.company_tax_number ?? undefined,
      remarks: form.remarks ?? '',
      registered_address: form.registered_address ?? '',
      registered_phone: form.registered_phone ?? '',
      bank_deposit: form.bank_deposit ?? '',
      bank_account: form.bank_account ?? '',
    },
    WRITES,
  )

export interface Invoice {
  /** 0 while it waits to be issued. */
  status: number
  amount: string
  email: string | null
  /** Its picture, once it is issued. */
  file: string | null
}

/** An invoice in the list, with the number and time of its first order. */
export interface InvoiceRecord extends Invoice, Pick<InvoiceOrderData, 'order_id' | 'created_at' | 'product_type'> {
  invoice_id: number
}

interface InvoiceCoverage {
  order_num: number
  /** The `id` of its first order, not that order's number. */
  order_id?: number
  amount: Invoice['amount']
}

export interface InvoiceDetails extends Invoice, InvoiceCoverage {
  genre?: InvoiceGenre
  type?: HeadType
  head_info?: { name?: string }
  content: string
  remarks?: string
  /** When it was applied for. */
  created_at: string
  /** What it would cover if it were made out anew: orders refunded since fall away. */
  renewed?: InvoiceCoverage
}

const stateOf = (id: number, { status }: Invoice): States => ({ [`invoice ${id}`]: status })

export const getInvoiceRecordData = (parameters: { page: number }) =>
  seeStates(
    main.get<Paged<OfDate<InvoiceRecord>>>(
      '/invoice/orders',
      { ...parameters, page_size: PAGE_SIZE, status: 0 },
      WITH_TOKEN,
    ),
    (days) => (days?.result ?? []).flatMap(({ data }) => data?.map((one) => stateOf(one.invoice_id, one)) ?? []),
  )

export const getInvoiceDetails = (parameters: { id: number }) =>
  seeStates(main.get<InvoiceDetails>('/invoice/details', parameters, WITH_TOKEN), (invoice) =>
    invoice ? [stateOf(parameters.id, invoice)] : [],
  )

export const sendToEmail = (parameters: { id: number; email: string }) => main.get('/invoice/email', parameters, WRITES)

export const getInvoiceExample = () => main.get<{ image?: string }>('/invoice/example', {}, WITH_TOKEN)

/** What people should know before they ask for an invoice. %s in `content` stands for `key_word`. */
export const getAttentionString = () =>
  main.get<{ content?: string; key_word?: string }>('/invoice/look_out', {}, WITH_TOKEN)

/** A saved title. */
export interface InvoiceTitle extends Partial<Record<CompanyKey, string | null>> {
  id: number
  type: InvoiceTitleType
  name: string
  default: number
}

/** `genre` 0: all titles. */
export const invoiceTitle = (parameters: { page: number; genre: 0 | InvoiceTitleType }) =>
  main.get<Paged<InvoiceTitle>>('/invoice/head/list', { ...parameters, page_size: PAGE_SIZE }, WITH_TOKEN)

export const getInvoiceTitleInfo = (parameters: { id: number }) =>
  main.get<InvoiceTitle>('/invoice/head/details', parameters, WITH_TOKEN)

export type InvoiceTitleForm = Partial<CompanyTexts> & { type: InvoiceTitleType; default: boolean; name: string }

export const createInvoiceTitle = (form: InvoiceTitleForm) =>
  main.post<InvoiceTitle>('/invoice/head/create', { ...form, default: Number(form.default) }, WRITES)

export const updateInvoiceTitle = (form: InvoiceTitleForm & { id: number }) =>
  main.post('/invoice/head/update', { ...form, default: Number(form.default) }, WRITES)

export const deleteInvoiceTitle = (parameters: { id: number }) =>
  main.get('/invoice/head/delete', parameters, FOLLOWS_UP)
