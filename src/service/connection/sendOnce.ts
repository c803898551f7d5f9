import { toHex } from '@/platform/hex'
import { preferences } from '@/platform/storage/preferences'
import { within } from '@/util/async/wait'
import { readRecord } from '@/util/json'
import { type BaseModel, FAILED, noAnswer, SUCCESS } from '../model/BaseModel'
import type { Deed } from '../model/deed'
import { tellNews } from './changes'
import { host, type Outcome, type Sender } from './host'
import type { Parameters } from './query'
import { request, TIME_LIMIT } from './request'
import { chosenServer } from './server'
import { forgetWithUser } from './session'

/** A line that stays silent for longer is taken for dead. Long texts get more time: 10 kB take a second. */
const SILENCE_MS = 8000
const MS_PER_CHARACTER = 0.1
const QUESTION_MS = 4000
const REPEAT_MS = 10_000

/** Who repeats a request later than this wants another one: to sign in on the next day, say. No login is wanted for longer. */
const SAME_WISH_MS = 5 * 60_000

/** Begins the keys of the requests without an answer, each with its number. They are stored, so a reload forgets none. */
const UNANSWERED = 'unanswered '
const OWN = `${UNANSWERED}own `

interface Stored extends Deed {
  readonly path: string
  readonly sentAt: number
  readonly isLost?: boolean
}

/** A lost answer carries the later one, for the page that sent the request. */
export type FirstAnswer<T> = BaseModel<T> & { readonly later?: Promise<BaseModel<T>> }

/** What this run knows of its own requests, by the same keys. */
interface Wish {
  stored: Stored
  readonly content: string
  sender: Sender
  /** Hands the late answer to whoever waits for it. */
  answer: (answer: BaseModel<unknown>) => void
}

const wishes = new Map<string, Wish>()

/** What people are just being told of, by path: whoever tapped before they read it hasn't asked for another one. */
const unread = new Map<string, Outcome>()

/** Begins what somebody logs in with by now. */
let loginName = ''

export const typeLogin = (name: string) => {
  loginName = name && `"${name}`
}

/** What another tab has sent may still be on its way. */
const lost = () =>
  [...new Set([...wishes.keys(), ...preferences.keys(UNANSWERED)])].flatMap((key) => {
    const stored = wishes.get(key)?.stored ?? (readRecord(preferences.getText(key) ?? '') as Stored | null)
    const isLost = stored?.isLost || (!wishes.has(key) && Date.now() - (stored?.sentAt ?? 0) > TIME_LIMIT)
    return stored && isLost ? { key, stored } : []
  })

function forget(key: string): void {
  preferences.remove(key)
  wishes.delete(key)
}

forgetWithUser(() => {
  const own = [...wishes].filter(([key]) => key.startsWith(OWN))
  preferences.keys(OWN).forEach(forget)
  unread.clear()
  for (const [, wish] of own) wish.answer(answerFrom('unknown'))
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

const isRecent = ({ sentAt }: Pick<Stored, 'sentAt'>) => Date.now() - sentAt < SAME_WISH_MS

const failure = (text: string) => noAnswer(host.translate(text))

/** For a wish that wasn't sent, as people must hear of an earlier one first. */
const heldBack = (earlier: Outcome) => failure(earlier === 'unknown' ? 'mayHaveWorked' : 'lastWorked')

function answerFrom<T>(outcome: Outcome): BaseModel<T> {
  if (outcome === null) return failure('notDone')
  return outcome === 'unknown' ? failure('mayHaveWorked') : (outcome as BaseModel<T>)
}

/** Ends a lost request: its page goes on, and where that has gone, people are told. Returns whether they are. */
function settle(key: string, { path, ...deed }: Stored, outcome: Outcome, isHeard = false): boolean {
  const { content = '', sender, answer } = wishes.get(key) ?? {}
  // Another question was quicker.
  if (!answer && preferences.getText(key) === undefined) return outcome !== null
  forget(key)
  tellNews()
  sender?.waits(false)
  const isHere = !deed.order && sender?.isOpen()
  const isWanted = deed.takes !== 'login' || (isRecent(deed) && content.includes(loginName))
  // A login whose page has gone is for `tellOutcome`.
  if (isHere || !deed.takes) answer?.(answerFrom(isWanted ? outcome : null))
  if (!isWanted || (outcome !== 'unknown' && (isHere || isHeard))) return false
  void tell(path, deed, outcome, sender)
  return true
}

async function tell(path: string, deed: Deed, outcome: Outcome, sender?: Sender): Promise<void> {
  if (outcome !== null) unread.set(path, outcome)
  await host.tellOutcome(deed, outcome, sender?.close)
  unread.delete(path)
}

/** Orders aren't waited for: people see to them elsewhere. */
function waitFor<T>(wish: Wish): FirstAnswer<T> {
  const { stored, sender, answer: others } = wish
  if (stored.order) return failure('noAnswer')
  if (stored.name) sender.waits(true)
  const later = new Promise<BaseModel<T>>((resolve) => {
    wish.answer = (answer) => {
      others(answer)
      resolve(answer as BaseModel<T>)
    }
  })
  return { ...failure('noAnswer'), later }
}

/** What an earlier request to the same path, whose answer was lost, means for this one: the same wish isn't sent again. */
async function hearOfEarlier<T>(path: string, content: string): Promise<FirstAnswer<T> | undefined> {
  const untold = unread.get(path)
  if (untold) return heldBack(untold)
  for (const { key, stored } of lost().filter(({ stored }) => stored.path === path)) {
    const wish = wishes.get(key)
    const isWished = wish?.content === content && isRecent(stored)
    const outcome = await outcomeOf(key)
    if (isWished) wish.sender = host.sender()
    if (outcome === undefined) return isWished ? waitFor(wish) : failure('notSent')
    const isTold = settle(key, stored, outcome, isWished || outcome === null)
    if (isWished && outcome !== null) return answerFrom(outcome)
    if (isTold) return heldBack(outcome)
  }
  return undefined
}

/**
 * Sends a request that changes something. Each has a number, whose work the back end does once. When the answer is lost,
 * the back end tells what became of that number, and the caller gets the answer as if nothing had happened. Where that
 * can't be known yet, the page waits on, and the next request to the same path waits for it.
 */
export async function sendOnce<T>(
  path: string,
  parameters: Parameters,
  deed: Deed,
  isOwn: boolean,
  send: (parameters: Parameters, cancellation: AbortController) => Promise<BaseModel<T>>,
): Promise<FirstAnswer<T>> {
  const content = JSON.stringify(parameters)
  if (deed.takes === 'login') loginName = content
  // A star, heart or follow says what it wants and shows what is so: nobody needs words about an earlier one.
  const isMark = 'is_on' in parameters
  const earlier = isMark ? undefined : await hearOfEarlier<T>(path, content)
  if (earlier) return earlier

  const number = toHex(crypto.getRandomValues(new Uint8Array(16)))
  const key = (isOwn ? OWN : UNANSWERED) + number
  const stored = { ...deed, path, sentAt: Date.now() }
  const wish: Wish = { stored, content, sender: host.sender(), answer: () => {} }
  wishes.set(key, wish)
  if (!isMark) preferences.set(key, JSON.stringify(stored))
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
  // Not for somebody who has logged out meanwhile.
  if (outcome === undefined && !isMark && wishes.has(key)) {
    wish.stored = { ...stored, isLost: true }
    preferences.set(key, JSON.stringify(wish.stored))
    followLater()
    return waitFor(wish)
  }
  forget(key)
  if (outcome === 'unknown') void tell(path, deed, outcome)
  return outcome === undefined ? failure('httpError') : answerFrom(outcome)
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

/** Asks what became of the requests whose answers were lost, and settles them. Returns whether one of them has worked. */
export async function followUp(): Promise<boolean> {
  let hasWorked = false
  for (const { key, stored } of lost()) {
    const outcome = await outcomeOf(key)
    if (outcome === undefined) break
    hasWorked ||= outcome === 'unknown' || outcome?.code === SUCCESS
    settle(key, stored, outcome)
  }
  if (wishes.size || preferences.keys(UNANSWERED).length) followLater()
  return hasWorked
}
