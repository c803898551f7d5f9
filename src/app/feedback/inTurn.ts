import { navigator } from '@/navigation/Navigator'
import { pause, until } from '@/util/async/wait'

/** Time for the previous one to move out, and to open a page if it leads to one. */
const NEXT_DELAY_MS = 300

const isPageOnTop = () => navigator.top === navigator.topPage

/**
 * Shows a dialog that opens by itself once nothing else covers the page. Of several that wait, the first one comes,
 * and the others after it.
 */
export async function inTurn<Result>(show: () => Promise<Result>, isFree = isPageOnTop): Promise<Result> {
  while (!isFree()) {
    await until(isFree)
    await pause(NEXT_DELAY_MS)
  }
  return show()
}
