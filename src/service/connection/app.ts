import type { BaseModel } from '../model/BaseModel'
import type { Submission } from '../model/submission'

/** What became of a request whose answer was lost: the answer, or null if it did nothing and never will. */
export type Outcome = BaseModel<unknown> | null

/** Where people are when they send something. */
export interface SendingPage {
  isOpen(): boolean
  /** Closes the page. */
  close(): void
  /** The answer may take long: they hear so, and can go back. Ends with `false`. */
  waits(isWaiting: boolean): void
}

/** What the requests need of the app above them. */
export interface ConnectedApp {
  hasConsented(): boolean
  /** The server's time in seconds. */
  serverNow(): number
  translate(key: string): string
  showToast(text: string): void
  /** Returns the function that closes the box; `onClose` runs however it was closed. */
  showLoading(options?: { msg?: string; onClose?: () => void }): () => void
  sendingPage(): SendingPage
  /**
   * Tells people of an earlier request, and does what its answer brings: a login logs in. Resolves when they have read it.
   * `closeForm` closes the page that sent it.
   */
  tellOutcome(submission: Submission, outcome: Outcome, closeForm?: () => void): Promise<void>
  loggedIn(): void
  loggedOut(): void
  /** Called for every request that is refused until then: it asks for another login, or logs out. */
  loginRanOut(words: string): void
  /** Tells the user that the account was deleted or disabled and offers another login; asked for once per installation. */
  accountDisabled(): void
}

export let app: ConnectedApp

/** `main.ts` calls this before anything else asks the back end. */
export function connectApp(connected: ConnectedApp): void {
  app = connected
}
