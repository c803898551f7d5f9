import { watch } from 'vue'
import type { RemoteData } from '../state/RemoteData'
import { Application } from './Application'

/** Reads it again without a sign on the screen: what people see changes in its place. */
export function renew(shown: RemoteData): void {
  shown.expire()
  void shown.catchUp()
}

/**
 * For the orders that a page shows: reads them again whenever the user gets a notice or a letter. When the staff pays an
 * order back, its buyer gets a notice, but the order stays among the after-sales: none of the counters that make the app
 * read everything in view again has changed.
 */
export function renewWithNotices(shown: RemoteData): void {
  watch(
    () => Application.msgNum,
    (now, before) => now > before && renew(shown),
  )
}
