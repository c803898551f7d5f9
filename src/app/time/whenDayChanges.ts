import { endWithOwner } from '@/navigation/Reactive'
import { onForeground } from '@/platform/phone/lifeCycle'
import { MINUTE } from '@/util/time'
import { AppTime, today } from './AppTime'

/**
 * Runs when another day has begun at the back end, or when the app comes back to the screen after that. Pages stay open for
 * days, and what they offer for "tomorrow" moves on. It ends with the controller or component that asks.
 */
export function whenDayChanges(run: () => unknown): void {
  let known = today().getTime()
  let minute: ReturnType<typeof setTimeout> | undefined

  // The back end's zone and clock may only be learned meanwhile, so no timer could wait for its midnight.
  function look() {
    clearTimeout(minute)
    minute = setTimeout(look, MINUTE - (AppTime.milliServerNow % MINUTE))
    const now = today().getTime()
    if (now === known) return
    known = now
    void run()
  }

  look()
  endWithOwner(() => clearTimeout(minute))
  endWithOwner(onForeground(look))
}
