import { toHex } from '@/platform/hex'
import { preferences } from '@/platform/storage/preferences'
import { within } from '@/util/async/wait'
import { readRecord } from '@/util/json'
import { type BaseModel, FAILED, noAnswer, SUCCESS } from '../model/BaseModel'
import type { Deed } from '../model/deed'
import { tellNews, trackChange } from './changes'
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

/** What is stored of a request without an answer. */
interface Stored extends Deed {
  readonly path: string
  readonly sentAt: number
  isLost?: boolean
}

class Wish {
  answer!: (answer: BaseModel<unknown>) => void
  readonly lateAnswer = new Promise<BaseModel<unknown>>((resolve) => {
    this.answer = resolve
  })

  /** What it says and where it was sent is unknown after a reload. */
  constructor(
    readonly stored: Stored,
    readonly content?: string,
    public sender?: Sender,
  ) {}
}

const wishes = new Map<string, Wish>()

/** What people are just being told of, by path, as an answer to whoever tapped before they read it: that wasn't sent. */
const unread = new Map<string, BaseModel<unknown>>()

/** Begins what somebody logs in with by now. */
let loginName = ''

export const typeLogin = (name: string) => {
  loginName = name && `"${name}`
}

/** Also what was sent before a reload. What another tab has sent may still be on its way. */
function lost(): [key: string, wish: Wish][] {
  for (const key of preferences.keys(UNANSWERED).filter((key) => !wishes.has(key))) {
    const stored = readRecord(preferences.getText(key) ?? '') as Stored | null
    const isLost = stored?.isLost || Date.now() - (stored?.sentAt ?? 0) > TIME_LIMIT
    if (stored && isLost) wishes.set(key, new Wish({ ...stored, isLost }))
  }
  return [...wishes].filter(([, { stored }]) => stored.isLost)
}

function forget(key: string): void {
  preferences.remove(key)
  wishes.delete(key)
}

const failure = (text: string) => noAnswer(host.translate(text))

/** For pages whose user has left. An empty text would have them use their own words. */
const SILENCE = noAnswer(' ')

forgetWithUser(() => {
  for (const key of new Set([...wishes.keys(), ...preferences.keys(OWN)])) {
    if (!key.startsWith(OWN)) continue
    wishes.get(key)?.answer(SILENCE)
    forget(key)
  }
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

const mayHaveWorked = (outcome: Outcome) => outcome === 'unknown' || outcome?.code === SUCCESS

function answerFrom(outcome: Outcome): BaseModel<unknown> {
  if (outcome === null) return failure('notDone')
  return outcome === 'unknown' ? failure('mayHaveWorked') : outcome
}

const isRecent = ({ sentAt }: Stored) => Date.now() - sentAt < SAME_WISH_MS

/** Ends a lost request: its page goes on, and where that has gone, people are told. */
function settle(key: string, wish: Wish, outcome: Outcome, isHeard = false): void {
  const { stored, content = '', sender } = wish
  // Another question or another tab was quicker.
  if (!wishes.has(key) || (!sender && preferences.getText(key) === undefined)) return void wishes.delete(key)
  forget(key)
  tellNews()
  sender?.waits(false)
  const isHere = !stored.order && sender?.isOpen()
  const isWanted = stored.takes !== 'login' || (isRecent(stored) && content.includes(loginName))
  // A login whose page has gone is for `tellOutcome`.
  if (isHere || !stored.takes) wish.answer(answerFrom(isWanted ? outcome : null))
  if (isWanted && (outcome === 'unknown' || !(isHere || isHeard))) void tell(wish, outcome)
}

async function tell({ stored, sender }: Wish, outcome: Outcome): Promise<void> {
  if (mayHaveWorked(outcome)) {
    unread.set(stored.path, failure(outcome === 'unknown' ? 'mayHaveWorked' : 'lastWorked'))
  }
  await host.tellOutcome(stored, outcome, sender?.close)
  unread.delete(stored.path)
}

/** Orders aren't waited for: people see to them elsewhere. */
async function waitFor({ stored, sender, lateAnswer }: Wish): Promise<BaseModel<unknown>> {
  if (stored.order) return failure('noAnswer')
  if (stored.name) sender?.waits(true)
  return lateAnswer
}

/** What an earlier request to the same path, whose answer was lost, means for this one: the same wish isn't sent again. */
async function hearOfEarlier(path: string, content: string): Promise<BaseModel<unknown> | undefined> {
  for (const [key, wish] of lost().filter(([, { stored }]) => stored.path === path)) {
    const isSame = wish.content === content && isRecent(wish.stored)
    if (isSame) wish.sender = host.sender()
    const outcome = await outcomeOf(key)
    if (outcome === undefined) return isSame ? waitFor(wish) : failure('notSent')
    settle(key, wish, outcome, isSame || !mayHaveWorked(outcome))
    if (isSame && outcome !== null) return answerFrom(outcome)
    if (unread.has(path)) break
  }
  return unread.get(path)
}

/**
 * Sends a request that changes something. Each has a number, whose work the back end does once. When the answer is lost,
 * the back end tells what became of that number, and the caller gets the answer as if nothing had happened. Where that
 * can't be known yet, the page waits on, and the next request to the same path waits for it.
 */
export async function sendOnce(
  path: string,
  parameters: Parameters,
  deed: Deed,
  isOwn: boolean,
  send: (parameters: Parameters, cancellation: AbortController) => Promise<BaseModel<unknown>>,
): Promise<BaseModel<unknown>> {
  const content = JSON.stringify(parameters)
  if (deed.takes === 'login') loginName = content
  // A star, heart or follow says what it wants and shows what is so: nobody needs words about an earlier one.
  const isMark = 'is_on' in parameters
  const earlier = isMark ? undefined : await hearOfEarlier(path, content)
  if (earlier) return earlier

  const number = toHex(crypto.getRandomValues(new Uint8Array(16)))
  const key = (isOwn ? OWN : UNANSWERED) + number
  const stored: Stored = { ...deed, path, sentAt: Date.now() }
  const wish = new Wish(stored, content, host.sender())
  wishes.set(key, wish)
  if (!isMark) preferences.set(key, JSON.stringify(stored))
  const cancellation = new AbortController()
  const sending = trackChange(send({ ...parameters, request_number: number }, cancellation))
  const answer = await within(SILENCE_MS + content.length * MS_PER_CHARACTER, sending)
  let outcome: Outcome | undefined = answer && answer.code !== FAILED ? answer : await outcomeOf(key)
  if (!answer && outcome === 'unknown') {
    // The line is alive, so the request is only slow.
    const late = await within(TIME_LIMIT, sending)
    if (late && late.code !== FAILED) outcome = late
  }
  cancellation.abort()
  if (!wishes.has(key)) return SILENCE
  if (outcome === undefined && !isMark) {
    stored.isLost = true
    preferences.set(key, JSON.stringify(stored))
    followLater()
    return waitFor(wish)
  }
  forget(key)
  if (outcome !== answer) tellNews()
  if (outcome === 'unknown') void tell(wish, outcome)
  return outcome === undefined ? failure('httpError') : answerFrom(outcome)
}

let timer: ReturnType<typeof setTimeout> | undefined

function followLater(): void {
  clearTimeout(timer)
  timer = setTimeout(followUp, REPEAT_MS)
}

/** Something was answered: the line is back. What people read by it may come from the request that they think lost. */
export const noticeLine = (): void => void (timer && followUp())

/** Asks what became of the requests whose answers were lost, and settles them. Returns whether one of them has worked. */
export async function followUp(): Promise<boolean> {
  clearTimeout(timer)
  timer = undefined
  let hasWorked = false
  for (const [key, wish] of lost()) {
    const outcome = await outcomeOf(key)
    if (outcome === undefined) break
    hasWorked ||= mayHaveWorked(outcome)
    settle(key, wish, outcome)
  }
  if (wishes.size || preferences.keys(UNANSWERED).length) followLater()
  return hasWorked
}
