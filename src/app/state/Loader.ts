import { endWithOwner, Reactive } from '@/navigation/Reactive'
import { type BaseModel, noAnswer, SUCCESS } from '@/service/model/BaseModel'
import { isAlike, isPlain, isRecord, keepRowsIn } from '@/util/record'
import { Renewal, type RenewalOptions } from './Renewal'

/**
 * One record of the back end. A controller holds it in a field, and `LoadedView` shows it:
 *
 *     readonly wallet = new Loader(() => MainService.getWallet())
 *
 * It is read again whenever it comes back into view, and until it has arrived.
 */
export class Loader<Data> extends Reactive {
  data: NonNullable<Data> | undefined
  /** A request is running. */
  isLoading = false
  /** The last request failed. An earlier record is kept. */
  hasFailed = false
  /** It was there, and no longer is: the last one stays on the screen until somebody wants to act on it. */
  isGone = false

  requests = 0
  readonly renewal: Renewal
  private wasAnswered = false
  private isOver = false

  constructor(
    private readonly load: () => Promise<BaseModel<Data>>,
    options: RenewalOptions = {},
  ) {
    super()
    this.renewal = new Renewal(this, { ...options, isLive: true })
    endWithOwner(() => {
      this.isOver = true
      this.isLoading = false
    })
  }

  /** `empty`: the back end answered, but without a record. */
  get state(): 'loading' | 'success' | 'empty' | 'error' {
    if (this.data !== undefined) return 'success'
    if (this.hasFailed) return 'error'
    return this.wasAnswered && !this.isLoading ? 'empty' : 'loading'
  }

  /**
   * Loads the record. The old one stays until then, unless it is another's: `clear`. Hands on the answer, or nothing when
   * it no longer counts: a newer one was asked for, or the page has closed.
   */
  async refresh({ clear = false } = {}): Promise<BaseModel<Data> | undefined> {
    if (this.isOver) return undefined
    if (clear) this.forget()
    const request = ++this.requests
    this.isLoading = true
    this.hasFailed = false
    this.isGone = false
    const ended = this.renewal.begin()
    const answer = await answerOf(this.load)
    if (request !== this.requests || this.isOver) return undefined
    this.isLoading = false
    this.wasAnswered = true
    this.hasFailed = answer.code !== SUCCESS
    if (answer.code === SUCCESS) this.data = keepRowsIn(this.data, answer.data ?? undefined)
    ended(answer.code)
    return answer
  }

  /** Takes a record from another request. The answer to a running one no longer counts. */
  take(data: NonNullable<Data>): void {
    this.forget()
    this.data = data
    this.hasFailed = false
    this.renewal.begin()(SUCCESS)
  }

  /** Removes the record. The answer to a running request no longer counts. */
  forget(): void {
    this.requests++
    this.data = undefined
    this.isLoading = false
    this.wasAnswered = false
    this.renewal.expire()
  }

  readonly read = async () => [await answerOf(this.load)]

  show([answer]: Data[]): void {
    const data = answer ?? undefined
    this.isGone = isRecord(this.data) && !isRecord(data)
    // Rows that a page has made into objects of its own can't be compared.
    const isSame = isPlain(data) && isAlike(data, this.data)
    if (!this.isGone && !isSame) this.data = keepRowsIn(this.data, data)
    this.wasAnswered = true
    this.hasFailed = false
  }
}

/** The common state of several loaders; an empty one has succeeded. */
export function stateOfAll(...loaders: Pick<Loader<unknown>, 'state'>[]): 'loading' | 'error' | 'success' {
  const states = loaders.map(({ state }) => state)
  if (states.includes('error')) return 'error'
  return states.includes('loading') ? 'loading' : 'success'
}

/** A load that throws on a malformed answer has failed, and ends. */
export async function answerOf<Data>(load: () => Promise<BaseModel<Data>>): Promise<BaseModel<Data>> {
  try {
    return await load()
  } catch (error) {
    console.error(error)
    return noAnswer()
  }
}
