import { currentUser } from '@/service/connection/session'
import { isEqual } from '@/util/record'
import type { RemoteData } from './RemoteData'

/**
 * For a button that fits only the `state` that its row has on the screen, such as 取消 for an unpaid order. Reads the list again if
 * it is stale, and returns the row, or undefined if it has gone or its state has changed.
 */
export async function ifStillSo<Row>(
  source: RemoteData,
  find: () => Row | undefined,
  state: (row: Row) => unknown,
): Promise<Row | undefined> {
  const stateNow = () => {
    const row = find()
    return row && state(row)
  }
  const [shown, user] = [stateNow(), currentUser()]
  await source.refetchIfStale()
  return user === currentUser() && isEqual(stateNow(), shown) ? find() : undefined
}
