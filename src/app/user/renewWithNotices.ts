import { watch } from 'vue'
import { useView, View } from '@/navigation/view'
import type { RemoteData } from '../state/RemoteData'
import { Application } from './Application'

/** Reads the data again in the background: people go on with what they see until the new data takes its place. */
export function renew(shown: RemoteData): void {
  shown.expire()
  void shown.catchUp()
}

/**
 * For the orders that a page shows: reads them again whenever the user gets a notice or a letter. When the staff pays an
 * order back, its buyer gets a notice, but the order stays among the after-sales: none of the counters that make the app
 * read everything in view again has changed. Orders that lie under another page are read once they are back in view.
 */
export function renewWithNotices(shown: RemoteData): void {
  const view = useView()
  watch(
    () => Application.msgNum,
    (now, before) => {
      if (now <= before) return
      if (view?.() === View.none) shown.expire()
      else renew(shown)
    },
  )
}
