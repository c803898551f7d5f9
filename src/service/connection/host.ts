import type { BaseModel } from '../model/BaseModel'

/** What became of a request whose answer was lost: the answer, or null if it did nothing and never will. Some back ends can't tell. */
export type Outcome = BaseModel<unknown> | null | 'unknown'

/** What the requests need of the app above them. */
export interface ServiceHost {
  hasConsented(): boolean
  /** The server's time in seconds. */
  serverNow(): number
  translate(key: string): string
  showToast(text: string): void
  /** Returns the function that closes the box; `onClose` runs however it was closed. */
  showLoading(options?: { msg?: string; onClose?: () => void }): () => void
  /** Returns what closes the page that people are on. */
  pageCloser(): () => void
  /**
   * Tells of an earlier request to that path, and does what its answer brings: a login logs in. `closeForm` closes the page
   * that sent it, unless that has another wish by now.
   */
  tellOutcome(path: string, outcome: Outcome, closeForm?: () => void): void
  loggedIn(): void
  loggedOut(): void
  /** Called for every request that is refused until then: it asks for another login, or logs out. */
  loginRanOut(words: string): void
  /** Tells the user that the account was deleted or disabled and offers another login; asked for once per installation. */
  accountDisabled(): void
}

export let host: ServiceHost

/** `main.ts` calls this before anything else asks the back end. */
export function serveApp(app: ServiceHost): void {
  host = app
}
