/**
 * Push messages reach the phone while the app is closed. The travel service sends none to browsers, so these functions do
 * nothing. In a native app they would tell the push service whose phone this is.
 */
export const push = {
  setAlias(_userId: number): void {},
  removeAlias(): void {},
}
