/**
 * Messages that reach the phone while the app is closed. A browser gets none from the operator, so the app asks for no
 * permission here; a shell of its own says under which name the phone can be reached.
 */
export const push = {
  setAlias(_userId: number): void {},
  removeAlias(): void {},
}
