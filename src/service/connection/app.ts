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
