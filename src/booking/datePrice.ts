import type { DatePrice } from '../service/api/common'
import { addMarkup } from '../util/money'

/** Why a day without a price can't be booked. */
export const NOT_PRICED = '暂无报价，无法预定'

/** Sorts days by their date: the back end may list one that was added later at the end. */
export const inOrder = (days: readonly DatePrice[]): DatePrice[] =>
  days.toSorted((one, other) => Number(one.date > other.date) - Number(one.date < other.date))

/** What one adult or one child pays on that day; nothing where there is no price for them. */
export function priceOn(day: DatePrice, isChild = false): number | null {
  return addMarkup(isChild ? day.children_price : day.price, day.markup)
}
