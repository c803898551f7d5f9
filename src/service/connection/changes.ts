let count = 0
let reactions = 0
const underWay = new Set<Promise<unknown>>()

/** Counts what may have changed the back end's answers since the start: every request that writes, however it ended. */
export const changeCount = (): number => count

/** The same for what people say and mark alone: comments, likes and stars. */
export const reactionCount = (): number => reactions

export function countChange(isReaction = false): void {
  count++
  if (isReaction) reactions++
}

/** Follows a request that writes. */
export async function trackChange<Answer>(request: Promise<Answer>, isReaction = false): Promise<Answer> {
  underWay.add(request)
  try {
    return await request
  } finally {
    underWay.delete(request)
    countChange(isReaction)
  }
}

/** Resolves when the requests that write and are under way now have ended. */
export async function changesEnded(): Promise<void> {
  await Promise.allSettled(underWay)
}
