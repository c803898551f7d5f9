import type { DatePrice } from '@/service/api/common'
import { monthsBetween } from '@/ui/calendar/months'

/** Dated prices as a calendar reads them: the first and the last bound it, and of two for one day the first counts. */
export function pricedMonths(days: readonly DatePrice[]): { months: string[]; entries: Map<string, DatePrice> } {
  const [first = '', last = ''] = [days[0]?.date, days.at(-1)?.date]
  const within = days.filter(({ date }) => date >= first && date <= last)
  return { months: monthsBetween(first, last), entries: new Map(within.reverse().map((day) => [day.date, day])) }
}
