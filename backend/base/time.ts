import { addDays, DateUtl, numberFormat, parseTime } from '../../src/util/time.ts'

export { DAY, HOUR, MINUTE } from '../../src/util/time.ts'

let stoppedAt: number | undefined

/** In milliseconds. Seeds must use this, not `Date.now()`: their time can lie in the past. */
export const now = () => stoppedAt ?? Date.now()

/** Does the work with `now()` set to that time. */
export function asOf<Result>(time: number, work: () => Result): Result {
  const outer = stoppedAt
  stoppedAt = time
  try {
    return work()
  } finally {
    stoppedAt = outer
  }
}

/** As records write it: "2024-05-01 09:30:00". */
export const momentAt = (time: number) => DateUtl.format(new Date(time), 'yyyy-MM-dd HH:mm:ss')

/** Now, or milliseconds from now. */
export const moment = (fromNow = 0) => momentAt(now() + fromNow)

/** The zone of all these times: "+08:00". */
export function zone(): string {
  const ahead = -new Date().getTimezoneOffset()
  const [hours, minutes] = [Math.trunc(Math.abs(ahead) / 60), Math.abs(ahead) % 60]
  return `${ahead < 0 ? '-' : '+'}${numberFormat(hours)}:${numberFormat(minutes)}`
}

/** Midnight at the start of a day, counted from today. */
export const dateIn = (days: number) => addDays(new Date(now()), days)

/** A missing time never passes. */
export const hasPassed = (time: string | null | undefined) => (parseTime(time)?.getTime() ?? Infinity) <= now()

/** Fridays and Saturdays, when trips, rides and rooms cost more. */
export const isPeakDay = (day: Date) => day.getDay() >= 5

/** Sorts rows by the time at which they were made. */
export const newestFirst = (one: { id: number; created_at: string }, other: typeof one) =>
  other.created_at.localeCompare(one.created_at) || other.id - one.id
