import { toHex } from '@/platform/hex'
import { preferences } from '@/platform/storage/preferences'
import { within } from '@/util/async/wait'
import { type BaseModel, FAILED, noAnswer, SUCCESS } from '../model/BaseModel'
import { tellNews } from './changes'
import { host, type Outcome } from './host'
import type { Parameters } from './query'
import { request, TIME_LIMIT } from './request'
import { chosenServer } from './server'
import { forgetWithUser } from './session'

/** A line that stays silent for longer is taken for dead. Long texts get more time: 10 kB take a second. */
const SILENCE_MS = 8000
const MS_PER_CHARACTER = 0.1
const QUESTION_MS = 4000
const REPEAT_MS = 10_000

/** Who repeats a request later than this wants another one: to sign in on the next day, say. */
const SAME_WISH_MS = 5 * 60_000

/** Begins the keys of the requests without an answer, each with its number. Their paths are stored, so a reload forgets none. */
const UNANSWERED = 'unanswered '
const OWN = `${UNANSWERED}own `

interface Wish {
  readonly content: string
  readonly sentAt: number
  readonly closeForm: () => void
  isUnderWay: boolean
}

/** What the requests of this run wanted, by the same keys. */
const wishes = new Map<string, Wish>()

/** A code, a ticket or what an outside sign-in returned: good only once, so the same request again is no other wish. */
const WITH_CODE = /"(sms_code|token|loginToken|data)":"?[^",]{4}/

/** What people were told of last, by path. */
const told = new Map<string, { readonly content: string; readonly outcome: Outcome; readonly at: number }>()

/** Whoever tapped before they read it hasn't asked for another one. */
const READING_MS = 5000

const lost = () => preferences.keys(UNANSWERED).filter((key) => !wishes.get(key)?.isUnderWay)

/** Returns whether it was still there: whoever forgets it tells people about it. */
function forget(key: string): boolean {
  const isKnown = preferences.getText(key) !== undefined
  preferences.remove(key)
  wishes.delete(key)
  return isKnown
}

forgetWithUser(() => {
  preferences.keys(OWN).forEach(forget)
  told.clear()
})

/** Asks the back end what became of a request; undefined while that can't be known either. */
const outcomeOf = (key: string) => within(QUESTION_MS, ask(key.split(' ').at(-1)))

async function ask(number: string | undefined): Promise<Outcome | undefined> {
  const address = `${await chosenServer()}/main/request/answer`
  try {
    const { code, data } = await request<{ answer: Outcome }>(address, { number }, { method: 'post', logData: false })
    return code === SUCCESS ? data.answer : 'unknown'
  } catch (error) {
    return error instanceof Error && error.cause === 404 ? 'unknown' : undefined
  }
}

const failure = (text: string) => noAnswer(host.translate(text))

/** For a wish that wasn't sent, as people must hear of an earlier one first. */
const heldBack = (earlier: Outcome) => failure(earlier === 'unknown' ? 'mayHaveWorked' : 'lastWorked')

/** What the caller hears after a lost answer. What it didn't wish for is told beside it. */
function answerFrom<T>(outcome: Outcome | undefined, path: string, isWished: boolean): BaseModel<T> {
  if (outcome === undefined) return failure(isWished ? 'noAnswer' : 'notSent')
  if (outcome === null) return failure('notDone')
  if (isWished && outcome !== 'unknown') return outcome as BaseModel<T>
  host.tellOutcome(path, outcome)
  return heldBack(outcome)
}

/** What keeps a request from being sent: an earlier one to the same path, of which people must hear first. */
async function hearOfEarlier<T>(path: string, content: string): Promise<BaseModel<T> | undefined> {
  const last = told.get(path)
  // The page that sent a code may need its answer.
  if (last?.content === content && WITH_CODE.test(content)) return answerFrom(last.outcome, path, true)
  if (last && Date.now() - last.at < READING_MS) return heldBack(last.outcome)
  for (const key of lost().filter((key) => preferences.getText(key) === path)) {
    const wish = wishes.get(key)
    const isWished = wish?.content === content && Date.now() - wish.sentAt < SAME_WISH_MS
    const outcome = await outcomeOf(key)
    if (outcome !== undefined) forget(key)
    if (outcome !== null) return answerFrom(outcome, path, isWished)
  }
  return undefined
}

/**
 * Sends a request that changes something. Each has a number, whose work the back end does once. When the answer is lost,
 * the back end tells what became of that number, and the caller gets the answer as if nothing had happened. While that
 * can't be known, the next request to the same path waits for it.
 */
export async function sendOnce<T>(
  path: string,
  parameters: Parameters,
  isOwn: boolean,
  send: (parameters: Parameters, cancellation: AbortController) => Promise<BaseModel<T>>,
): Promise<BaseModel<T>> {
  const content = JSON.stringify(parameters)
  // A star, heart or follow says what it wants and shows what is so: nobody needs words about an earlier one.
  const isMark = 'is_on' in parameters
  const earlier = isMark ? undefined : await hearOfEarlier<T>(path, content)
  if (earlier) return earlier

  const number = toHex(crypto.getRandomValues(new Uint8Array(16)))
  const key = (isOwn ? OWN : UNANSWERED) + number
  const wish = { content, sentAt: Date.now(), closeForm: host.pageCloser(), isUnderWay: true }
  wishes.set(key, wish)
  if (!isMark) preferences.set(key, path)
  const cancellation = new AbortController()
  const sending = send({ ...parameters, request_number: number }, cancellation)
  const answer = await within(SILENCE_MS + content.length * MS_PER_CHARACTER, sending)
  let outcome: Outcome | undefined = answer && answer.code !== FAILED ? answer : await outcomeOf(key)
  if (!answer && outcome === 'unknown') {
    // The line is alive, so the request is only slow.
    const late = await within(TIME_LIMIT, sending)
    if (late && late.code !== FAILED) outcome = late
  }
  cancellation.abort()
  wish.isUnderWay = false
  if (outcome === undefined && !isMark) followLater()
  else forget(key)
  return outcome === undefined && isMark ? failure('httpError') : answerFrom(outcome, path, true)
}

let timer: ReturnType<typeof setTimeout> | undefined

function followLater(): void {
  clearTimeout(timer)
  timer = setTimeout(followUp, REPEAT_MS)
}

/** Something was answered: the line is back. What people read by it may come from the request that they think lost. */
export function noticeLine(): void {
  if (!timer) return
  clearTimeout(timer)
  timer = undefined
  void followUp()
}

/**
 * Tells people what became of the requests that nobody waits for any more, as soon as that can be known. Returns whether
 * one of them has worked.
 */
export async function followUp(): Promise<boolean> {
  let hasWorked = false
  for (const key of lost()) {
    const path = preferences.getText(key) ?? ''
    const { content = '', closeForm } = wishes.get(key) ?? {}
    const outcome = await outcomeOf(key)
    if (outcome === undefined) {
      followLater()
      break
    }
    hasWorked ||= outcome !== null
    if (!forget(key)) continue
    if (outcome !== null) told.set(path, { content, outcome, at: Date.now() })
    tellNews()
    host.tellOutcome(path, outcome, closeForm)
  }
  return hasWorked
}
