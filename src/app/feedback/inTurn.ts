import { navigator } from '@/navigation/Navigator'
import { pause, until } from '@/util/async/wait'

/** How long after one dialog has closed the next one opens. If the first one opens a page, it is there by then. */
const NEXT_DELAY_MS = 300

const isPageOnTop = () => navigator.top === navigator.topPage

/**
 * For dialogs that open without a tap, as at the app's start: shows one as soon as nothing else covers the page. Of several that
 * wait, one comes after the other.
 */
export async function inTurn<Result>(show: () => Promise<Result>, isFree = isPageOnTop): Promise<Result> {
  while (!isFree()) {
    await until(isFree)
    await pause(NEXT_DELAY_MS)
  }
  return show()
}
