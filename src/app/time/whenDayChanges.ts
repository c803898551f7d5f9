import { endWithOwner } from '@/navigation/Reactive'
import { onForeground } from '@/platform/phone/lifeCycle'
import { Env } from '@/service/connection/Env'
import { DateUtl, MINUTE } from '@/util/time'
import { AppTime, today, tonight } from './AppTime'

const daysNow = () => `${DateUtl.formatYYMMDD(today())} ${tonight()}`

/**
 * Runs when another day has begun at the back end or where the phone is, or when the app comes back to the screen after that.
 * Pages stay open for days, and what they offer for "tomorrow" moves on. It ends with the controller or component that asks.
 */
export function whenDayChanges(run: () => unknown): void {
  let known = daysNow()
  let minute: ReturnType<typeof setTimeout> | undefined

  // The back end's zone and clock may only be learned meanwhile, so no timer could wait for its midnight.
  function look() {
    clearTimeout(minute)
    // Before the first answer, the phone's clock may be wrong by a day.
    minute = setTimeout(look, Env.knowsNumbers === undefined ? 1000 : MINUTE - (AppTime.milliServerNow % MINUTE))
    const now = daysNow()
    if (now === known) return
    known = now
    void run()
  }

  look()
  endWithOwner(() => clearTimeout(minute))
  endWithOwner(onForeground(look))
}
