import { addDays, DateUtl, parseTime } from '../../src/util/time.ts'

export { DAY, HOUR, MINUTE } from '../../src/util/time.ts'

let stoppedAt: number | undefined

/** In milliseconds. Seeds read the time here and nowhere else: theirs may be a past one. */
export const now = () => stoppedAt ?? Date.now()

/** Does the work as it would have been done at that time. */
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

/** Now, or so many milliseconds from now. */
export const moment = (fromNow = 0) => momentAt(now() + fromNow)

/** The beginning of the day that is so many days from today. */
export const dateIn = (days: number) => addDays(new Date(now()), days)

/** A moment that is missing never comes. */
export const hasPassed = (time: string | null | undefined) => (parseTime(time)?.getTime() ?? Infinity) <= now()

/** Fridays and Saturdays, when trips, rides and rooms cost more. */
export const isPeakDay = (day: Date) => day.getDay() >= 5
