// The local back end prices its orders by these rules, too. It can resolve imports by "@/" only if they bring types alone.
import type { Combo } from '@/service/api/promotion'
import { addAmounts } from '../../util/money'

export type ComboTerms = Pick<Combo, 'index' | 'discount'>

/** A number of units at one price. */
export interface Party {
  readonly price: number
  readonly count: number
}

/** What a discounted unit costs, in percent of its price, if the back end doesn't say. */
export const DEFAULT_PERCENT = 10

/** What each unit costs, in their order. A discounted one keeps its fractions of a cent. */
export function unitPrices({ price, count }: Party, { index = 0, discount = DEFAULT_PERCENT }: ComboTerms): number[] {
  const isDiscounted = (place: number) => index > 0 && (place + 1) % index === 0
  return Array.from({ length: count }, (_, place) => (isDiscounted(place) ? (price * discount) / 100 : price))
}

/** Added up first, and rounded once. */
const sumOf = (prices: number[]) => addAmounts(prices.reduce((sum, price) => sum + price, 0))

export const rideTotal = (units: Party, terms: ComboTerms): number => sumOf(unitPrices(units, terms))

/** For tours, unlike rides, a discount to 0 percent of the price counts as none. */
export const hasTourDiscount = ({ index = 0, discount = 0 }: ComboTerms) => index > 0 && discount > 0

/**
 * Adults and children are counted apart. `own` are those of the age group for which the form was opened: the first of them
 * always pays in full.
 */
export function tourTotal(own: Party, others: Party, terms: ComboTerms): number {
  const valid = hasTourDiscount(terms) ? terms : {}
  return sumOf([...unitPrices(own, valid).fill(own.price, 0, 1), ...unitPrices(others, valid)])
}
