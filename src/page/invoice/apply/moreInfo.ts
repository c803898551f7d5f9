/** The registered details of a company, under the names by which an application sends them. */
export const registeredFields = [
  { key: 'registered_address', label: '注册地址' },
  { key: 'registered_phone', label: '注册电话' },
  { key: 'bank_deposit', label: '开户银行' },
  { key: 'bank_account', label: '银行账号' },
] as const

export const moreInfoFields = [{ key: 'remarks', label: '备注说明' }, ...registeredFields] as const

/** The optional texts of an ordinary invoice: only those that were filled in. */
export type MoreInfo = Partial<Record<(typeof moreInfoFields)[number]['key'], string>>

/** Leaves out the empty fields. One with nothing but blanks stays, as an empty text. */
export function filledIn(typed: MoreInfo): MoreInfo {
  const filled: MoreInfo = {}
  for (const { key } of moreInfoFields) if (typed[key]) filled[key] = typed[key].trim()
  return filled
}

export function summaryOf(info: MoreInfo): string {
  const filled = Object.keys(info).length
  return filled ? `共${moreInfoFields.length}项，已填写${filled}项` : ''
}
