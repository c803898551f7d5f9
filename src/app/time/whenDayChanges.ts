import { endWithOwner } from '@/navigation/Reactive'
import { onForeground } from '@/platform/phone/lifeCycle'
import { addDays, daysBetween } from '@/util/time'

/**
 * Runs when another day has begun: at midnight, or when the app comes back to the screen after it. Pages stay open for
 * days, and what they offer for "tomorrow" moves on. It ends with the controller or component that asks.
 */
export function whenDayChanges(run: () => unknown): void {
  let today = new Date()
  let midnight: ReturnType<typeof setTimeout> | undefined

  function look() {
    const now = new Date()
    clearTimeout(midnight)
    midnight = setTimeout(look, addDays(now, 1).getTime() - now.getTime())
    if (daysBetween(today, now) === 0) return
    today = now
    void run()
  }

  look()
  endWithOwner(() => clearTimeout(midnight))
  endWithOwner(onForeground(look))
}
