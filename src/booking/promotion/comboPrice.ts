// The local back end prices its orders by these rules too, so the imports are ones that it can follow.
import type { Combo } from '@/service/api/promotion'
import { addAmounts } from '../../util/money'

export type ComboTerms = Pick<Combo, 'index' | 'discount'>

/** A number of units at one price. */
export interface Party {
  readonly price: number
  readonly count: number
}

/** The discount if the back end names none. */
export const DEFAULT_PERCENT = 10

/** What each unit costs, in their order. A discounted one keeps its fractions of a cent. */
export function unitPrices({ price, count }: Party, { index = 0, discount = DEFAULT_PERCENT }: ComboTerms): number[] {
  const isDiscounted = (place: number) => index > 0 && (place + 1) % index === 0
  return Array.from({ length: count }, (_, place) => (isDiscounted(place) ? (price * discount) / 100 : price))
}

/** Added up first, and rounded once. */
const sumOf = (prices: number[]) => addAmounts(prices.reduce((sum, price) => sum + price, 0))

export const rideTotal = (units: Party, terms: ComboTerms): number => sumOf(unitPrices(units, terms))

/** Tours ignore a discount to zero. */
export const hasTourDiscount = ({ index = 0, discount = 0 }: ComboTerms) => index > 0 && discount > 0

/** Adults and children are counted apart. The one whom the form was opened for, the first of `own`, pays in full. */
export function tourTotal(own: Party, others: Party, terms: ComboTerms): number {
  const valid = hasTourDiscount(terms) ? terms : {}
  return sumOf([...unitPrices(own, valid).fill(own.price, 0, 1), ...unitPrices(others, valid)])
}
