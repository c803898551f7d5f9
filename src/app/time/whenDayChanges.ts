import { endWithOwner } from '@/navigation/Reactive'
import { onForeground } from '@/platform/phone/lifeCycle'
import { today } from './AppTime'

const LOOK_EVERY_MS = 1000

/**
 * Runs when another day has begun at the back end, or when the app comes back to the screen after that. Pages stay open for
 * days, and what they offer for "tomorrow" moves on. It ends with the controller or component that asks.
 */
export function whenDayChanges(run: () => unknown): void {
  let known = today().getTime()

  // The zone and the clock of the back end may only be learned meanwhile, so no timer could wait for its midnight.
  function look() {
    const now = today().getTime()
    if (now === known) return
    known = now
    void run()
  }

  const timer = setInterval(look, LOOK_EVERY_MS)
  endWithOwner(() => clearInterval(timer))
  endWithOwner(onForeground(look))
}
