export enum InvoiceGenre {
  ordinary = 1,
  special = 2,
}

/** Whom an invoice is made out to. */
export enum HeadType {
  person = 1,
  company = 2,
}

/** The invoices that a saved title can be used for. */
export enum InvoiceTitleType {
  personal = 1,
  company = 2,
  special = 3,
}

/** None for a special invoice to a person: there is no such thing. */
export function titleTypeFor(genre: number, type: number): InvoiceTitleType | undefined {
  if (genre === InvoiceGenre.special) return type === HeadType.company ? InvoiceTitleType.special : undefined
  if (genre !== InvoiceGenre.ordinary) return undefined
  if (type === HeadType.person) return InvoiceTitleType.personal
  return type === HeadType.company ? InvoiceTitleType.company : undefined
}

/** What is asked of a company, in the order of the forms. */
export const companyFields = [
  { key: 'company_tax_number', label: '公司税号' },
  { key: 'registered_address', label: '注册地址' },
  { key: 'registered_phone', label: '注册电话' },
  { key: 'bank_deposit', label: '开户银行' },
  { key: 'bank_account', label: '银行账户' },
] as const

export type CompanyKey = (typeof companyFields)[number]['key']
export type CompanyTexts = Record<CompanyKey, string>

export const companyTexts = (read: (key: CompanyKey) => string | null | undefined): CompanyTexts => ({
  company_tax_number: read('company_tax_number') ?? '',
  registered_address: read('registered_address') ?? '',
  registered_phone: read('registered_phone') ?? '',
  bank_deposit: read('bank_deposit') ?? '',
  bank_account: read('bank_account') ?? '',
})

export const isRequired = (key: CompanyKey, type: InvoiceTitleType | undefined): boolean =>
  type === InvoiceTitleType.special || (type === InvoiceTitleType.company && key === 'company_tax_number')

/** Complains about the first required text that is missing. */
export function companyComplaint(company: CompanyTexts, type: InvoiceTitleType | undefined): string | undefined {
  const missing = companyFields.find(({ key }) => isRequired(key, type) && !company[key])
  return missing && `${missing.label}不能为空`
}
