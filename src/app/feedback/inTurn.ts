import { navigator } from '@/navigation/Navigator'
import { pause, until } from '@/util/async/wait'

/** What has just gone may lead to a page, and needs so many milliseconds to move out. */
const AFTER_ANOTHER = 300

const isPageOnTop = () => navigator.top === navigator.topPage

/**
 * Shows what comes up by itself as soon as nothing else lies over the page. Of several that wait, the first one comes,
 * and the others after it.
 */
export async function inTurn<Result>(show: () => Promise<Result>, isFree = isPageOnTop): Promise<Result> {
  while (!isFree()) {
    await until(isFree)
    await pause(AFTER_ANOTHER)
  }
  return show()
}
