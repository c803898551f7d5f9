import { navigator } from '@/navigation/Navigator'
import { pause, until } from '@/util/async/wait'

/** After one dialog, the next one waits this long: the first must move out, and may open a page, which goes before. */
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
