import { navigator } from '@/navigation/Navigator'
import DateRangeSheet from '@/ui/calendar/DateRangeSheet.vue'

export const DEPARTURE_PASSED = '出发日期已过，请重新选择日期'

/** The day to leave and, for a return trip, the day to come back. Nothing when the calendar was closed. */
export async function chooseDays(isReturn: boolean, prices: Readonly<Record<string, number>> = {}) {
  const count = isReturn ? 2 : 1
  const days = await navigator.sheet(DateRangeSheet, {
    title: '选择日期',
    labels: ['出发', '返程'].slice(0, count),
    missing: ['请选择出发时间', '请选择返程时间'].slice(0, count),
    sameDay: '往/返',
    prices,
  })
  return days ?? []
}
