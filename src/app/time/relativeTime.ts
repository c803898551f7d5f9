import * as time from '@/util/time'
import { AppTime, momentOf } from './AppTime'

const RelativeDateFormat = {
  /** How long ago a moment was: "刚刚", "5分钟前". */
  format: (date: Date): string => time.relativeTime(date, AppTime.milliServerNow),
}

/** How long ago a time of the back end was: "5分钟前". Empty if the time is missing or can't be read. */
export function timeAgo(text: string | null | undefined): string {
  const date = momentOf(text)
  return date ? RelativeDateFormat.format(date) : ''
}
