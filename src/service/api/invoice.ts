import { WITH_TOKEN } from '../BaseService'
import type { ProductType } from '../kinds'
import { main } from '../main'
import { PAGE_SIZE } from './common'

export type InvoiceOrderQuery = {
  page?: number
  /** 1: orders without an invoice; none: those that have one. */
  status?: 1
  product_type?: ProductType[]
  /** Texts like "2024-05-01". */
  start_time?: string
  end_time?: string
  /** One order. */
  id?: number
}

export const getInvoiceOrderData = ({ page = 1, product_type = [], ...parameters }: InvoiceOrderQuery = {}) =>
  main.get(
    '/invoice/order/list',
    { page, page_size: PAGE_SIZE, ...parameters, product_type: product_type.join(',') || undefined },
    WITH_TOKEN,
  )

export const getInvoiceIncludeOrder = (parameters: { ids: number[] }) =>
  main.post('/invoice/order/ids', parameters, WITH_TOKEN)

type Company = {
  company_tax_number?: string
  registered_address?: string
  registered_phone?: string
  bank_deposit?: string
  bank_account?: string
}

type InvoiceFields = Company & {
  /** The invoice that this one replaces. */
  id?: number
  order_ids: number[]
  /** 1 ordinary, 2 special. */
  genre: 1 | 2
  /** 1 a person, 2 a company. */
  type: 1 | 2
  /** The saved title. */
  head_id: number
  content: string
  email: string
  remarks?: string
}

/** The form is filled from a saved title or an earlier invoice, which have null for what they lack. */
export type InvoiceApplication = { [Key in keyof InvoiceFields]: InvoiceFields[Key] | null }

/** Sends nothing else that the form may hold, and no null; the last five go along even when they are empty. */
export const invoiceApply = (form: InvoiceApplication) =>
  main.post<{ id?: number }>(
    '/invoice/draw_bill',
    {
      id: form.id ?? undefined,
      order_ids: form.order_ids ?? undefined,
      genre: form.genre ?? undefined,
      type: form.type ?? undefined,
      head_id: form.head_id ?? undefined,
      content: form.content ?? undefined,
      email: form.email ?? undefined,
      company_tax_number: form.company_tax_number ?? undefined,
      remarks: form.remarks ?? '',
      registered_address: form.registered_address ?? '',
      registered_phone: form.registered_phone ?? '',
      bank_deposit: form.bank_deposit ?? '',
      bank_account: form.bank_account ?? '',
    },
    WITH_TOKEN,
  )

export const getInvoiceRecordData = (parameters: { page: number }) =>
  main.get('/invoice/orders', { ...parameters, page_size: PAGE_SIZE, status: 0 }, WITH_TOKEN)

export const getInvoiceDetails = (parameters: { id: number }) => main.get('/invoice/details', parameters, WITH_TOKEN)

export const sendToEmail = (parameters: { id: number; email: string }) =>
  main.get('/invoice/email', parameters, WITH_TOKEN)

export const getInvoiceExample = () => main.get<{ image?: string }>('/invoice/example', {}, WITH_TOKEN)

/** What to mind before applying; %s stands for the key word. */
export const getAttentionString = () =>
  main.get<{ content?: string; key_word?: string }>('/invoice/look_out', {}, WITH_TOKEN)

/** 1 a person, 2 a company, 3 a company for special invoices. */
export type InvoiceTitleType = 1 | 2 | 3

/** `genre` 0: all titles. */
export const invoiceTitle = (parameters: { page: number; genre: 0 | InvoiceTitleType }) =>
  main.get('/invoice/head/list', { ...parameters, page_size: PAGE_SIZE }, WITH_TOKEN)

export const getInvoiceTitleInfo = (parameters: { id: number }) =>
  main.get('/invoice/head/details', parameters, WITH_TOKEN)

export type InvoiceTitleForm = Company & { type: InvoiceTitleType; default: boolean; name: string }

export const createInvoiceTitle = (form: InvoiceTitleForm) =>
  main.post('/invoice/head/create', { ...form, default: Number(form.default) }, WITH_TOKEN)

export const updateInvoiceTitle = (form: InvoiceTitleForm & { id: number }) =>
  main.post('/invoice/head/update', { ...form, default: Number(form.default) }, WITH_TOKEN)

export const deleteInvoiceTitle = (parameters: { id: number }) =>
  main.get('/invoice/head/delete', parameters, WITH_TOKEN)
