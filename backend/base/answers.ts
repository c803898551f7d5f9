import { createCipheriv } from 'node:crypto'
import { ofAccount } from './belongings.ts'
import { digest } from './people.ts'
import { NOT_SIGNED_IN, refuse } from './refusal.ts'
import { hasChanged, type Row } from './store.ts'

/** Who sends a request: an account, or visitors from one network address. */
export interface Sender {
  /** 0 for visitors. */
  readonly user_id: number
  /** Hashed, and empty for an account. */
  readonly address: string
}

/**
 * What a request was answered. The app gives each request that changes something a secret number. Whoever knows it can ask
 * for the answer, so the number itself isn't stored.
 */
interface StoredAnswer extends Row, Sender {
  readonly at: number
  /** A hash of the number. */
  readonly number: string
  /** A hash of what was sent. */
  readonly request: string
  /** Encrypted with the number, for answers bring tokens and addresses. */
  readonly answer: string
}

/** Answers that are kept for each sender. A new one then replaces their oldest, and never anybody else's. */
const KEPT = 50

/** An account's answers are deleted with it. */
const answers = ofAccount<StoredAnswer>('answers')

const findAnswer = (number: string) => answers.first({ number: digest(number) })

/**
 * Encrypts a text, or decrypts it: with this cipher both are the same. The initial vector can always be zero, because each
 * number, and so each key, encrypts only one answer.
 */
function applyCipher(text: Buffer, number: string): Buffer {
  const key = Buffer.from(digest(`key ${number}`), 'hex')
  return createCipheriv('aes-256-ctr', key, Buffer.alloc(16)).update(text)
}

const decrypt = <Answer>({ answer }: StoredAnswer, number: string): Answer =>
  JSON.parse(applyCipher(Buffer.from(answer, 'base64'), number).toString())

function keep(answer: object | null, number: string, request: string, sender: Sender): void {
  const kept = {
    ...sender,
    at: Date.now(),
    number: digest(number),
    request: digest(number + request),
    answer: applyCipher(Buffer.from(JSON.stringify(answer)), number).toString('base64'),
  }
  const own = answers.list({ ...sender })
  const oldest = own.toSorted((one, other) => one.at - other.at)[0]
  if (oldest && own.length >= KEPT) answers.change(oldest, kept)
  else answers.add(kept)
}

/**
 * Runs a numbered request once and returns the same answer when it is repeated: browsers resend a request when the
 * connection closes. If it changed nothing, no answer is kept, and it runs again.
 */
export function answerOnce<Answer extends object>(
  number: string,
  request: string,
  sender: Sender,
  work: () => Answer,
): Answer {
  const stored = findAnswer(number)
  if (!stored) {
    const answer = work()
    if (hasChanged()) keep(answer, number, request, sender)
    return answer
  }

  // If the sender's login has run out since, they get the answer once they have logged in again.
  const hasLoggedOut = stored.user_id && !sender.user_id
  if (hasLoggedOut) refuse('请先登录', NOT_SIGNED_IN)
  const isRepeated = stored.user_id === sender.user_id && stored.request === digest(number + request)
  return isRepeated ? decrypt(stored, number) : refuse('这次提交已失效，请重新提交')
}

/**
 * For a phone that got no answer and asks what became of its request: the answer, or null if nothing was changed. The phone
 * then tells people that it failed. So null is kept as its answer, and if the request still arrives, `answerOnce` refuses it.
 */
export function answerTo(number: string, asker: Sender): object | null {
  const stored = findAnswer(number)
  if (stored) return decrypt(stored, number)
  // The request itself is unknown, so it is kept as ''. If it still arrives, it doesn't match that, and is refused.
  keep(null, number, '', asker)
  return null
}
