/**
 * Counts what may have changed the back end's answers since the start: every request that writes, also one whose answer
 * was lost, and every change of user.
 */
let count = 0

export const changeCount = (): number => count

export function countChange(): void {
  count++
}
