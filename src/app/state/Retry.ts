import { watch } from 'vue'
import { Reactive } from '@/navigation/Reactive'
import { reloads } from '@/service/connection/changes'

/** A request without an answer is repeated after this time. Each further wait is twice as long as the one before. */
const FIRST_WAIT_MS = 3000
const LONGEST_WAIT_MS = 60_000

// Once the phone is online again, what had no answer is asked for at once. Tests without a browser import this file, too.
if ('window' in globalThis) window.addEventListener('online', () => reloads.value++)

/** Has a request without an answer repeated until there is one, while its page is in view. */
export class Retry extends Reactive {
  /** How many requests in a row had no answer. */
  private unanswered = 0

  get isPlanned(): boolean {
    return this.unanswered > 0
  }

  /** To be called after a request without an answer, if what it was for is still missing or old. */
  plan(): void {
    this.unanswered++
  }

  cancel(): void {
    this.unanswered = 0
  }

  /** Calls `tryAgain` after each wait. */
  runInView(inView: () => boolean, tryAgain: () => void): void {
    watch([() => this.unanswered, inView], ([unanswered, isInView], _, onCleanup) => {
      if (!unanswered || !isInView) return
      const wait = Math.min(FIRST_WAIT_MS * 2 ** (unanswered - 1), LONGEST_WAIT_MS)
      // Not only once: `tryAgain` does nothing while an earlier request is still on its way.
      const timer = setInterval(tryAgain, wait)
      onCleanup(() => clearInterval(timer))
    })
  }
}
