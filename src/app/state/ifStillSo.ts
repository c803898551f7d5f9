import { personHere } from '@/service/connection/session'
import { isAlike } from '@/util/record'
import type { RemoteData } from './RemoteData'

/** For a button that fits one `state` of its row: the row as it is now, or nothing where it has gone or moved on meanwhile. */
export async function ifStillSo<Row>(
  source: RemoteData,
  find: () => Row | undefined,
  state: (row: Row) => unknown,
): Promise<Row | undefined> {
  const stateNow = () => {
    const row = find()
    return row && state(row)
  }
  const [shown, person] = [stateNow(), personHere()]
  await source.catchUp()
  return person === personHere() && isAlike(stateNow(), shown) ? find() : undefined
}
