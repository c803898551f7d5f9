import { DateUtl, parseTime } from '../../src/util/time.ts'

export const MINUTE = 60_000
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR

/** Now, or so many milliseconds from now, as records write it: "2024-05-01 09:30:00". */
export const moment = (fromNow = 0) => DateUtl.format(new Date(Date.now() + fromNow), 'yyyy-MM-dd HH:mm:ss')

/** A moment that is missing never comes. */
export const hasPassed = (time: string | null | undefined) => (parseTime(time)?.getTime() ?? Infinity) <= Date.now()
