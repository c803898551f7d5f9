import { type BaseModel, SUCCESS } from '../model/BaseModel'
import { expireAll } from './changes'

/** By name, the numbers of a record that can move on without this phone's doing: the staff confirms, money arrives. */
export type States = Readonly<Record<string, number>>

const seen = new Map<string, number>()

/**
 * For every request that brings such records. Where one has moved on since it was last seen, other pages may still show that,
 * and read it again. `isNews`: they may do so even if it is seen for the first time.
 */
export async function seeStates<Data>(
  request: Promise<BaseModel<Data>>,
  statesIn: (data: Data) => States[],
  { isNews = false } = {},
): Promise<BaseModel<Data>> {
  const answer = await request
  if (answer.code !== SUCCESS) return answer
  let hasChanged = false
  for (const [name, state] of statesIn(answer.data).flatMap(Object.entries)) {
    const before = seen.get(name)
    hasChanged ||= before === undefined ? isNews : before !== state
    seen.set(name, state)
  }
  if (hasChanged) expireAll()
  return answer
}
