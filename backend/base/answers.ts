import { type Collection, collection, onFailure, type Row } from './store.ts'

interface Answered<Answer> extends Row {
  /** Who sent the request, and where to. */
  readonly sender: string
  readonly at: number
  readonly answer: Answer
}

/** For so long a request that comes again is known. */
const KEPT = 24 * 60 * 60_000

const stored: Collection<Answered<object>> = collection('answers')
/** What brings a token never lies in the file. */
const unstored = new Map<number, Answered<object>>()

/**
 * Does the work of a request unless one of that number has done it, whose answer then comes again: a browser repeats a
 * request by itself when its line closes, and people tap again when they have heard nothing. A refusal isn't kept, for it
 * has changed nothing.
 */
export function answerOnce<Answer extends { data: unknown }>(
  requestNumber: unknown,
  sender: string,
  work: () => Answer,
): Answer {
  // An address brings it as text.
  const number = typeof requestNumber === 'string' ? Number(requestNumber) : requestNumber
  if (!isId(number)) return work()
  const first = (stored.find(number) ?? unstored.get(number)) as Answered<Answer> | undefined
  if (first?.sender === sender) return first.answer
  const answer = work()
  forgetOld()
  const answered = { sender, at: Date.now(), answer }
  if (bringsToken(answer.data)) {
    unstored.set(number, { ...answered, id: number })
    onFailure(() => unstored.delete(number))
  } else stored.add(answered, number)
  return answer
}

const isId = (value: unknown): value is number => Number.isSafeInteger(value) && Number(value) > 0

const bringsToken = (data: unknown) => Object.keys(Object(data)).some((key) => /token/i.test(key))

/** The oldest stand first. */
function forgetOld(): void {
  const isOld = ({ at }: Answered<object>) => at < Date.now() - KEPT
  for (const answered of stored.list()) {
    if (!isOld(answered)) break
    stored.remove(answered)
  }
  for (const answered of unstored.values()) if (isOld(answered)) unstored.delete(answered.id)
}
