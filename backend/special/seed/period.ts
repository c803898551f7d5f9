import type { Period } from '../../base/period.ts'
import { DAY, moment } from '../../base/time.ts'

const dayIn = (days: number) => moment(days * DAY).slice(0, 10)

/** From the first day's morning to the last day's night, counted from today. */
export const fromDayToDay = (first: number, last: number): Period => ({
  start_time: `${dayIn(first)} 10:00:00`,
  end_time: `${dayIn(last)} 23:59:59`,
})
