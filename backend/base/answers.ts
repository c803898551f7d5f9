import { createCipheriv } from 'node:crypto'
import { ofAccount } from './belongings.ts'
import { digest } from './people.ts'
import { NOT_SIGNED_IN, refuse } from './refusal.ts'
import { hasChanged, type Row } from './store.ts'

/** Who sends a request: an account, or visitors from one address. */
export interface Sender {
  readonly user_id: number
  readonly address: string
}

interface Answered extends Row, Sender {
  readonly at: number
  /** Digests: the number itself is the sender's secret. */
  readonly number: string
  readonly request: string
  /** Locked with the number, for answers bring tokens and addresses; "null" where the request never came. */
  readonly answer: string
}

/** For each sender, so that nobody can push out anybody else's. */
const KEPT = 50

const answers = ofAccount<Answered>('answers')

const find = (number: string) => answers.first({ number: digest(number) })

/** Locks and unlocks. No two texts have one key, so it needs no salt. */
function turn(text: Buffer, number: string): Buffer {
  const key = Buffer.from(digest(`key ${number}`), 'hex')
  return createCipheriv('aes-256-ctr', key, Buffer.alloc(16)).update(text)
}

const open = <Answer>({ answer }: Answered, number: string): Answer =>
  JSON.parse(turn(Buffer.from(answer, 'base64'), number).toString())

function keep(answer: object | null, number: string, request: string, sender: Sender): void {
  const own = answers.list({ ...sender })
  const answered = {
    ...sender,
    at: Date.now(),
    number: digest(number),
    request: digest(number + request),
    answer: turn(Buffer.from(JSON.stringify(answer)), number).toString('base64'),
  }
  if (own.length < KEPT) answers.add(answered)
  else
    answers.change(
      own.reduce((oldest, one) => (one.at < oldest.at ? one : oldest)),
      answered,
    )
}

/**
 * Runs a numbered request once and returns the same answer when it is repeated: browsers resend a request when the
 * connection closes. What changed nothing isn't kept.
 */
export function answerOnce<Answer extends object>(
  number: string,
  request: string,
  sender: Sender,
  work: () => Answer,
): Answer {
  const first = find(number)
  if (!first) {
    const answer = work()
    if (hasChanged()) keep(answer, number, request, sender)
    return answer
  }
  if (first.user_id && !sender.user_id) refuse('请先登录', NOT_SIGNED_IN)
  if (first.user_id !== sender.user_id || first.request !== digest(number + request))
    refuse('这次提交已失效，请重新提交')
  return open(first, number)
}

/**
 * For a phone that got no answer to a request: the answer, or null if it changed nothing. Then it never will, for its
 * number is spent, and it may still be on its way.
 */
export function answerTo(number: string, asker: Sender): object | null {
  const first = find(number)
  if (first) return open(first, number)
  keep(null, number, '', asker)
  return null
}
