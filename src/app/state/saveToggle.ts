import { watch } from 'vue'
import { personHere } from '@/service/connection/session'
import { type BaseModel, SUCCESS } from '@/service/model/BaseModel'
import { until } from '@/util/async/wait'
import { succeeds } from '../feedback/succeeds'
import type { RemoteData } from './RemoteData'

/** A star, a heart, a follow or the like, in a record that pages show. */
export interface Toggle {
  isSet(): boolean
  /** Writes it into the record, with what is counted there. */
  set(isSet: boolean): void
}

/** The usual one: a field that is true, or 1, when it is set. `count` tells how many people have set it. */
export const toggleIn = <Row extends object>(
  row: () => Row | undefined,
  key: keyof Row,
  count?: keyof Row,
): Toggle => ({
  isSet: () => Boolean(row()?.[key]),
  set(isSet) {
    const held = row()
    if (held) Object.assign(held, { [key]: typeof held[key] === 'number' ? Number(isSet) : isSet })
    if (held && count) Object.assign(held, { [count]: Number(held[count] ?? 0) + (isSet ? 1 : -1) })
  },
})

/**
 * Sets or clears a toggle, whichever the tap asked for, and returns whether it did. After a refusal it puts the toggle back, and
 * says why if there are words for `failure`.
 */
export async function saveToggle(
  source: RemoteData,
  { isSet, set }: Toggle,
  request: (is_on: boolean) => Promise<BaseModel<unknown>>,
  failure?: string,
): Promise<boolean> {
  const wanted = !isSet()
  if (source.renewing) {
    // Some back ends turn whatever they have, so the tap must not follow from a state that is being read again.
    const person = personHere()
    await source.renewing
    if (isSet() === wanted || person !== personHere()) return false
  }
  set(wanted)
  // Whoever reads the record meanwhile may bring the state from before the tap.
  const release = watch(isSet, (now) => now !== wanted && set(wanted), { flush: 'sync' })
  const answer = await request(wanted)
  if (answer.code === SUCCESS) await Promise.all([until(() => !source.isLoading), source.renewing])
  release()
  if (answer.code === SUCCESS) return true
  if (isSet() === wanted) set(!wanted)
  return failure ? succeeds(answer, failure) : false
}
