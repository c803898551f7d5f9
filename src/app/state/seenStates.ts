import { countChange } from '@/service/connection/changes'

const seen = new Map<string, string>()

/**
 * Call it with the state of whatever can move on without this phone's doing, as an order does when the money arrives or the
 * staff confirms it. Where it was last seen in another state, other pages may still show that, and read it again.
 */
export function seeState(id: string, state: unknown): void {
  const [before, now] = [seen.get(id), JSON.stringify(state)]
  seen.set(id, now)
  if (before !== undefined && before !== now) countChange()
}
