let count = 0
const underWay = new Set<Promise<unknown>>()

/** Counts what may have changed the back end's answers since the start: every request that writes, however it ended. */
export const changeCount = (): number => count

export function countChange(): void {
  count++
}

/** Follows a request that writes. */
export async function trackChange<Answer>(request: Promise<Answer>): Promise<Answer> {
  underWay.add(request)
  try {
    return await request
  } finally {
    underWay.delete(request)
    countChange()
  }
}

/** Resolves when the requests that write and are under way now have ended. */
export async function changesEnded(): Promise<void> {
  await Promise.allSettled(underWay)
}
