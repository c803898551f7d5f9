import * as time from '@/util/time'
import { AppTime, momentOf } from './AppTime'

const RelativeDateFormat = {
  /** How long ago a moment was: "刚刚", "5分钟前". */
  format: (date: Date): string => time.relativeTime(date, AppTime.milliServerNow),
}

/** The same for a date of the back end; an empty text for one that is missing or can't be read. */
export function timeStrFormat(text: string | null | undefined): string {
  const date = momentOf(text)
  return date ? RelativeDateFormat.format(date) : ''
}
