/** An amount of yuan as the back end sends it. */
export type Amount = number | string | null | undefined

export const NO_PRICE = '暂无报价'

/** The back end's way to say that a product has no price yet. */
export const NOT_QUOTED = -1

function read(amount: Amount): number {
  return amount === null || amount === undefined || amount === '' ? Number.NaN : Number(amount)
}

/** Fifteen digits are what a number holds for sure: 1.005 yuan are 100.5 cents, not 100.49999999999999. */
function toCents(yuan: number): number {
  return Number.isFinite(yuan) ? Math.round(Number((yuan * 100).toPrecision(15))) : 0
}

export function hasPrice(amount: Amount): boolean {
  const price = read(amount)
  return Number.isFinite(price) && price !== NOT_QUOTED
}

/** Goods can have a price such as "99.00-199.00". It is shown as it comes, and no sum can be made of it. */
export const isPriceRange = (amount: Amount): boolean => !hasPrice(amount) && /^\d/.test(String(amount))

/** The sum; absent amounts count as 0. For a price that may be missing there is `addMarkup`. */
export function addAmounts(...amounts: Amount[]): number {
  return amounts.reduce<number>((sum, amount) => sum + toCents(read(amount)), 0) / 100
}

export function subtractAmount(amount: Amount, less: Amount): number {
  return addAmounts(amount, -addAmounts(less))
}

export function multiplyAmount(amount: Amount, count: number): number {
  return toCents((toCents(read(amount)) * count) / 100) / 100
}

/** The price that is shown: a product without a price has none with the markup either. */
export function addMarkup(price: Amount, markup: Amount): number | null {
  return hasPrice(price) ? addAmounts(price, markup) : null
}

/** "120.5": at most two decimals and no idle ones. */
export function formatAmount(amount: Amount): string {
  return String(addAmounts(amount))
}

/** "￥120.5", or "暂无报价" where there is no price; a real 0 is a price. */
export function formatPrice(amount: Amount): string {
  if (isPriceRange(amount)) return `￥${amount}`
  return hasPrice(amount) ? `￥${formatAmount(amount)}` : NO_PRICE
}

/** "120.50": always two decimals, as amounts to pay are written. Here -1 is an amount like any other. */
export function formatFixed(amount: Amount): string {
  return addAmounts(amount).toFixed(2)
}

/** "400.0", "59.9", "0.05": at least one decimal. */
export function formatDecimal(amount: Amount): string {
  const sum = addAmounts(amount)
  return Number.isInteger(sum) ? sum.toFixed(1) : String(sum)
}

/** "88", "88.0", "59.9": it keeps a decimal where it came with any. */
export function formatParsed(amount: Amount): string {
  return String(amount).includes('.') ? formatDecimal(amount) : formatAmount(amount)
}
