import { addAmounts, multiplyAmount } from '../money.ts'

/** Yuan per person. With a tax type of 1 the price holds the tax already. */
export interface Fares {
  adultPrice?: number
  adultTax?: number
  adultTaxType?: number
  childPrice?: number
  childTax?: number
  childTaxType?: number
}

export type Age = 'adult' | 'child'

export const includesTax = (fares: Fares, age: Age): boolean => fares[`${age}TaxType`] === 1

/** What one person pays, with the tax. */
export const fareOf = (fares: Fares, age: Age): number =>
  addAmounts(fares[`${age}Price`], includesTax(fares, age) ? 0 : fares[`${age}Tax`])

export const totalFare = (fares: Fares, party: Record<Age, number>): number =>
  addAmounts(multiplyAmount(fareOf(fares, 'adult'), party.adult), multiplyAmount(fareOf(fares, 'child'), party.child))

interface Aged {
  readonly age_type?: number
}

export const isAdult = ({ age_type }: Aged): boolean => age_type === 0

/** How many adults and children they are. */
export function partyOf(passengers: readonly Aged[]): Record<Age, number> {
  const adult = passengers.filter(isAdult).length
  return { adult, child: passengers.length - adult }
}
