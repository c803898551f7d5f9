import type { BaseModel } from '../model/BaseModel'
import type { Submission } from '../model/submission'

/** What became of a request whose answer was lost: the answer, or null if it did nothing and never will. */
export type Outcome = BaseModel<unknown> | null

/** The page from which the user has sent a request. */
export interface SendingPage {
  isOpen(): boolean
  close(): void
  /** `true`: the answer may take long. The user is told so, and can leave the page meanwhile. It ends with `false`. */
  setWaiting(isWaiting: boolean): void
}

/** What requests need of the upper layers of the app, which this folder can't import. */
export interface ConnectedApp {
  /** Whether the user has agreed to the privacy policy. */
  hasConsented(): boolean
  /** The server's time in seconds. */
  serverNow(): number
  translate(key: string): string
  showToast(text: string): void
  /** Returns a function that closes the loading box. `onClose` runs when it closes, whatever closed it. */
  showLoading(options?: { msg?: string; onClose?: () => void }): () => void
  /** The page on top. */
  sendingPage(): SendingPage
  /**
   * Tells the user what became of an earlier request, and does what its answer brings: a login logs in. Resolves when the
   * user has read it. `closeForm` closes the page that has sent the request.
   */
  tellOutcome(submission: Submission, outcome: Outcome, closeForm?: () => void): Promise<void>
  loggedIn(): void
  loggedOut(): void
  /**
   * Called for each request that the back end refuses because the user's login has run out, with its words. The user logs in
   * again, or is logged out.
   */
  loginRanOut(words: string): void
  /** Tells the user that the account was deleted or disabled, and offers another login. */
  accountDisabled(): void
}

export let app: ConnectedApp

/** Called once as the app starts, before any request. */
export function connectApp(connected: ConnectedApp): void {
  app = connected
}
