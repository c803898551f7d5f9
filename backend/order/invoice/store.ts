import { readFileSync } from 'node:fs'
import { ofAccount } from '../../base/belongings.ts'
import { refuse } from '../../base/endpoint.ts'
import type { Account } from '../../base/people.ts'
import type { Row } from '../../base/store.ts'
import { moment } from '../../base/time.ts'
import { keepFile } from '../../personal/file/index.ts'
import { type Order, orders } from '../store.ts'
import { type KeptInvoice, seededInvoices } from './seed/invoices.ts'

interface OfInvoice extends Row {
  readonly user_id: number
  readonly invoice_id: number
}

export const invoices = ofAccount<KeptInvoice>('invoices', seededInvoices)
export const invoiceFiles = ofAccount<OfInvoice & { url: string }>('invoiceFiles')
export const sentInvoices = ofAccount<OfInvoice & { to: string; name: string; url: string; sent_at: string }>(
  'sentInvoices',
)

/** Somebody else's invoice is as unknown as one that doesn't exist. */
export const ownInvoice = (account: Account, id: number): KeptInvoice =>
  invoices.first({ id, user_id: account.id }) ?? refuse('发票不存在')

export const ordersOf = ({ order_ids }: KeptInvoice): Order[] => order_ids.flatMap((id) => orders.find(id) ?? [])

const SPECIMEN = new URL('../../picture/invoices/invoice-issued.png', import.meta.url)

/** Created on first use, so that seeded invoices have one too. */
export function fileOf({ id: invoice_id, user_id, isIssued }: KeptInvoice): string | null {
  if (!isIssued) return null
  const make = () => invoiceFiles.add({ user_id, invoice_id, url: keepFile(user_id, readFileSync(SPECIMEN), '.png') })
  return (invoiceFiles.first({ invoice_id }) ?? make()).url
}

export function mail(invoice: KeptInvoice, to: string): void {
  const { id: invoice_id, user_id, name } = invoice
  const url = fileOf(invoice) ?? refuse('发票尚未开具')
  sentInvoices.add({ user_id, invoice_id, to, name, url, sent_at: moment() })
}
