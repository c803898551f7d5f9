/**
 * Messages that reach the phone while the app is closed. A browser gets none from the operator, so these functions do nothing.
 * In a native shell they would tell the push service whose phone this is.
 */
export const push = {
  setAlias(_userId: number): void {},
  removeAlias(): void {},
}
