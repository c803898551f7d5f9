import { collection, onFailure, type Row } from './store.ts'

interface Answered<Answer> {
  readonly number: number
  /** Who sent the request, and where to. */
  readonly sender: string
  readonly answer: Answer
}

/** The request number picks an answer's slot, so storage is limited and needs neither search nor cleanup. */
const SLOTS = 10_000

const stored = collection<Answered<object> & Row>('answers')
/** Answers with a token, never written to the file. */
const unstored = new Map<number, Answered<object>>()

/**
 * Runs a numbered request once and returns the same answer when it is repeated: browsers resend a request when the
 * connection closes, and people tap again when nothing happens. Refusals aren't kept, as they changed nothing.
 */
export function answerOnce<Answer extends { data: unknown }>(
  requestNumber: unknown,
  sender: string,
  work: () => Answer,
): Answer {
  // An address brings it as text.
  const number = typeof requestNumber === 'string' ? Number(requestNumber) : requestNumber
  if (!isWhole(number)) return work()
  const place = 1 + (Math.abs(number) % SLOTS)
  const isFirst = (answered?: Answered<object>) => answered?.number === number && answered.sender === sender
  const first = [stored.find(place), unstored.get(place)].find(isFirst)
  if (first) return first.answer as Answer

  const answer = work()
  if (bringsToken(answer.data)) {
    unstored.set(place, { number, sender, answer })
    onFailure(() => unstored.delete(place))
  } else stored.add({ number, sender, answer }, place)
  return answer
}

const isWhole = (value: unknown): value is number => Number.isSafeInteger(value)

const bringsToken = (data: unknown) => Object.keys(Object(data)).some((key) => /token/i.test(key))
