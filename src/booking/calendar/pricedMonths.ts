import type { DatePrice } from '@/service/api/common'
import { monthsBetween } from '@/ui/calendar/months'
import { inOrder } from '../datePrice'

/** Dated prices as a calendar reads them. Of two for one day the first counts. */
export function pricedMonths(days: readonly DatePrice[]): { months: string[]; entries: Map<string, DatePrice> } {
  const rising = inOrder(days)
  return {
    months: monthsBetween(rising[0]?.date, rising.at(-1)?.date),
    entries: new Map(rising.reverse().map((day) => [day.date, day])),
  }
}
