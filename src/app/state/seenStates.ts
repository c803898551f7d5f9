import { countChange } from '@/service/connection/changes'
import { whenRenewed } from './Renewal'

const seen = new Map<string, string>()

/**
 * Call it with the state of whatever can move on without this phone's doing, as an order does when the money arrives or the
 * staff confirms it. Where it was last seen in another state, other pages may still show that, and read it again.
 * `isElsewhere`: another page may show it even if this state is the first one that was seen.
 */
export function seeState(id: string, state: unknown, { isElsewhere = false } = {}): void {
  const [before, now] = [seen.get(id), JSON.stringify(state)]
  seen.set(id, now)
  if (before === undefined ? isElsewhere : before !== now) countChange()
}

/** For a tap that only makes sense in the state that was shown: waits for the present one, and returns whether it is that. */
export async function isStillSeen(id: string, state: unknown): Promise<boolean> {
  await whenRenewed()
  const now = seen.get(id)
  return now === undefined || now === JSON.stringify(state)
}
