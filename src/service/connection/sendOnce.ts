import { type BaseModel, FAILED } from '../model/BaseModel'
import { host } from './host'
import type { Parameters } from './query'
import { forgetWithUser } from './session'

/** A request that orders, pays or sends, until an answer has come. */
interface Sent {
  readonly path: string
  readonly content: string
  readonly number: number
  isLost: boolean
}

/** Parameters that can differ although the user wants the same. */
const IGNORED_KEYS = new Set(['sms_code', 'dida_reference_no', 'pay_config_id'])

const unanswered = new Set<Sent>()

/** Users who have seen their orders want another one when they order the same again. */
export const forgetUnanswered = (): void => unanswered.clear()

forgetWithUser(forgetUnanswered)

/** Every request that writes carries one as its `request_number`, and the back end does the work of each number once. */
export function newRequestNumber(): number {
  const [high = 0, low = 0] = crypto.getRandomValues(new Uint32Array(2))
  return (high >>> 11) * 2 ** 32 + low
}

/**
 * For what orders, pays or sends. When an answer is lost, nobody knows what became of the request: whoever then sends
 * the same again does so with the same number, and hears what the first one did.
 */
export async function sendOnce<T>(
  path: string,
  parameters: Parameters,
  send: (parameters: Parameters) => Promise<BaseModel<T>>,
): Promise<BaseModel<T>> {
  const content = JSON.stringify(parameters, (key, value: unknown) => (IGNORED_KEYS.has(key) ? undefined : value))
  const earlier = [...unanswered].filter((one) => one.path === path)
  const isUnsure = earlier.some(({ isLost }) => isLost)
  const known = earlier.find((one) => one.content === content)
  const sent = known ?? { path, content, number: newRequestNumber(), isLost: false }
  unanswered.add(sent)

  const answer = await send({ ...parameters, request_number: sent.number })
  if (answer.code !== FAILED) {
    unanswered.delete(sent)
    return { ...answer, isUnsure }
  }
  sent.isLost = true
  return { ...answer, isUnsure, message: host.translate(isUnsure ? 'mayHaveWorked' : 'noAnswer') }
}
