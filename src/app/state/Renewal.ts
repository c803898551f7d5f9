import { markRaw, shallowRef, watch } from 'vue'
import { useView, View } from '@/navigation/view'
import { changeCount, changesEnded, news } from '@/service/connection/changes'
import { personHere, session } from '@/service/connection/session'
import { type BaseModel, FAILED, SUCCESS } from '@/service/model/BaseModel'
import { pause, until } from '@/util/async/wait'

/** What was read a moment ago isn't read again only because it comes back into view. */
const FRESH_MS = 2000

/** A list that was read longer ago is read again when it comes into view. */
const MAX_AGE_MS = 5 * 60_000

/** What changes while it is being read is old at once, and read again at most this often. */
const ATTEMPTS = 3

/** Whatever is in view and didn't arrive is asked for again, each time after twice as long. */
const FIRST_WAIT_MS = 3000
const LONGEST_WAIT_MS = 60_000

export interface RenewalOptions {
  /**
   * Whether what has arrived is read again by itself: yes unless told otherwise. Say no for what fills a form, and for tabs
   * of which the chosen one is known by its place.
   */
  readonly renews?: boolean
  /** It is read again whenever it comes back into view. */
  readonly isLive?: boolean
  /** Where more has to be loaded after it: runs when what had failed can be read after all, and is to read it. */
  readonly reload?: () => unknown
  /** Whether the page shows it: for one of several tabs, say. */
  readonly isShown?: () => boolean
}

/** A `Loader` or a `Pager`, as `Renewal`, `turnMark` and others use it. */
export interface Holder {
  readonly renewal: Renewal
  readonly state: string
  readonly isLoading: boolean
  hasFailed: boolean
  /** Only the answer to the newest one counts. */
  readonly requests: number
  read(): Promise<BaseModel<unknown>[]>
  /** Takes the new data in place of the old, without a sign on the screen. */
  show(data: unknown[]): void
  forget(): void
}

/** Turns when what had failed can be read after all. The view that says so then tries again, as its page may load more after it. */
export const recoveries = shallowRef(0)

// The line is back. Tests without a browser import this too.
if ('window' in globalThis) window.addEventListener('online', () => news.value++)

/** Waits for a running load, and returns whether it succeeded. */
export async function hasLoaded(holder: Pick<Holder, 'isLoading' | 'hasFailed'>): Promise<boolean> {
  await until(() => !holder.isLoading)
  return !holder.hasFailed
}

/**
 * Keeps data of the back end from growing old. A record is read again whenever it comes back into view: the page above it
 * has closed, its tab was chosen, or the app came to the front. A list may be long, and is read again only if it may have
 * changed. What is in view already is read at `news`, and what didn't arrive until it has.
 */
export class Renewal {
  /** The next page of a list waits for it. */
  running: Promise<void> | undefined
  private reader = 0
  private readAt = 0
  /** The `version` that was read: undefined until it is asked for, and empty until it has arrived. */
  private held: string | undefined
  private expiries = 0
  /** So many requests in a row had no answer. */
  private readonly losses = shallowRef(0)

  constructor(
    private readonly holder: Holder,
    private readonly options: RenewalOptions,
  ) {
    // The objects that hold it are reactive.
    markRaw(this)
    const ownersView = useView()
    if (!ownersView) return
    const { isShown = () => true, renews = true } = this.options
    const view = () => (isShown() ? ownersView() : View.none)
    let person = personHere()
    watch([view, news, () => session.token], ([now], [before, , lastToken]) => {
      if (person !== personHere() && lastToken && renews) holder.forget()
      person = personHere()
      if (now > before && !before) this.comeBack()
      else if (now >= before && now > View.none) this.readIfAsked()
    })
    watch([this.losses, () => view() > View.none], ([losses, isInView], _, onCleanup) => {
      if (!losses || !isInView) return
      const retry = setTimeout(() => this.readIfAsked(), Math.min(FIRST_WAIT_MS * 2 ** (losses - 1), LONGEST_WAIT_MS))
      onCleanup(() => clearTimeout(retry))
    })
  }

  /** The data is being read from now on. Call what it returns with the answer's code; `isWhole`: not only a further page. */
  begin(): (code: BaseModel<unknown>['code'], isWhole?: boolean) => void {
    const [readAt, version] = [Date.now(), this.version]
    this.held ??= ''
    return (code, isWhole = true) => {
      if (code === FAILED) {
        if (isWhole) this.expire()
        // What fills a form stays as it is.
        if (!isWhole || this.options.renews !== false || this.holder.state !== 'success') this.losses.value++
        return
      }
      if (code === SUCCESS && isWhole) [this.readAt, this.held] = [readAt, version]
      // The line is back, so whatever else waits is tried at once.
      if (this.losses.value) news.value++
      this.losses.value = 0
    }
  }

  /** The data is old from now on, also what is on its way. */
  expire(): void {
    this.expiries++
  }

  /** Reads the data again if it may be old, and returns whether it is up to date then. */
  async catchUp(): Promise<boolean> {
    if (this.running || this.isBehind) await this.start()
    return !this.isBehind
  }

  get isOld(): boolean {
    return this.held !== this.version || Date.now() - this.readAt > MAX_AGE_MS
  }

  private get isBehind(): boolean {
    return this.isOld || this.losses.value > 0
  }

  /** Another one whenever the back end may hold other data. */
  private get version(): string {
    return `${changeCount()} ${this.expiries} ${session.token}`
  }

  /** It has come into view. */
  comeBack(): void {
    const isUnderWay = this.running || this.holder.isLoading
    if (this.options.isLive && !isUnderWay && Date.now() - this.readAt > FRESH_MS) this.expire()
    this.readIfAsked()
  }

  private readIfAsked(): void {
    if (this.held !== undefined && (this.options.renews !== false || this.losses.value)) void this.start()
  }

  private start(): Promise<void> {
    // Nobody waits for an answer to the person before.
    if (this.running && this.reader === personHere()) return this.running
    this.reader = personHere()
    const run = this.run(this.reader).finally(() => {
      if (this.running === run) this.running = undefined
    })
    this.running = run
    return run
  }

  private async run(reader: number): Promise<void> {
    // The tap that brought it into view comes first, and so does what follows on its request: both may read the data.
    await pause(0)
    await changesEnded()
    await pause(0)
    const isWanted = () => reader === personHere() && this.isBehind
    for (let attempt = 0; attempt < ATTEMPTS && isWanted(); attempt++) if (!(await this.renew())) return
  }

  /** Returns whether the data arrived. */
  private async renew(): Promise<boolean> {
    const { holder, isOld } = this
    if (holder.isLoading) return hasLoaded(holder)
    const { requests } = holder
    const ended = this.begin()
    const answers = await holder.read()
    const isThere = answers.every(({ code }) => code === SUCCESS)
    if (isThere && holder.state === 'error') {
      recoveries.value++
      if (requests === holder.requests) this.options.reload?.()
    }
    // A newer request runs.
    if (requests !== holder.requests) return hasLoaded(holder)
    const isLost = answers.some(({ code }) => code === FAILED)
    // What has never arrived says so, with a button.
    if (isLost) holder.hasFailed ||= holder.state === 'loading'
    ended(isLost ? FAILED : SUCCESS, isOld)
    // A deleted or refused record stays on the screen: the next action reports it.
    if (isThere) holder.show(answers.map(({ data }) => data))
    return !isLost
  }
}
