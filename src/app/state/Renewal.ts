import { markRaw, shallowRef, watch } from 'vue'
import { useView, View } from '@/navigation/view'
import { changeCount, changesEnded, news } from '@/service/connection/changes'
import { personHere, session } from '@/service/connection/session'
import { type BaseModel, FAILED, SUCCESS } from '@/service/model/BaseModel'
import { pause, until } from '@/util/async/wait'

/** Data that was read longer ago is read again when it comes into view. */
const MAX_AGE_MS = 5 * 60_000

/** What changes while it is being read is old at once, and read again at most this often. */
const ATTEMPTS = 3

/** After so long, or once the phone is connected again, whatever in view couldn't be renewed is tried again. */
const RETRY_MS = 5000

export interface RenewalOptions {
  /**
   * Whether the data is read again by itself: yes unless told otherwise. Say no for what fills a form, and for tabs of which
   * the chosen one is known by its place.
   */
  readonly renews?: boolean
  /** Others change it at any time, as the groups of a group buy: it is read again whenever it comes into view. */
  readonly isLive?: boolean
  /** Of a `Loader`: nothing on the screen says that it is missing, so it is tried again until it has arrived. */
  readonly isQuiet?: boolean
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

let retry: ReturnType<typeof setTimeout> | undefined

function tryAgain(): void {
  clearTimeout(retry)
  retry = undefined
  news.value++
}

// Tests without a browser import this too.
if ('window' in globalThis) window.addEventListener('online', tryAgain)

/** Waits for a running load, and returns whether it succeeded. */
export async function hasLoaded(holder: Pick<Holder, 'isLoading' | 'hasFailed'>): Promise<boolean> {
  await until(() => !holder.isLoading)
  return !holder.hasFailed
}

/**
 * Keeps data of the back end from growing old. What may have changed is read again as it comes back into view: the page or
 * sheet above it has closed, its tab was chosen, or the app came to the front. What is in view already is read at `news`.
 */
export class Renewal {
  /** The next page of a list waits for it. */
  running: Promise<void> | undefined
  private isInView = false
  private wasAskedFor = false
  private readAt = 0
  /** The `version` that was read; undefined until it has arrived. */
  private held: string | undefined
  private expiries = 0
  private readonly isQuiet: boolean

  constructor(
    private readonly holder: Holder,
    { renews = true, isLive = false, isQuiet = false, isShown = () => true }: RenewalOptions = {},
  ) {
    this.isQuiet = isQuiet
    // The objects that hold it are reactive.
    markRaw(this)
    const pageView = renews && useView()
    if (!pageView) return
    const view = () => (isShown() ? pageView() : View.none)
    this.isInView = view() > View.none
    let person = personHere()
    watch([view, news, () => session.token], ([now], [before, , lastToken]) => {
      this.isInView = now > View.none
      if (isLive && now > before) this.expire()
      if (lastToken && person !== personHere()) holder.forget()
      person = personHere()
      if (now >= before && this.isInView && this.wasAskedFor) void this.start()
    })
  }

  /** The data is being read from now on. Call what it returns when the data has arrived. */
  begin(): () => void {
    const [readAt, version] = [Date.now(), this.version]
    this.wasAskedFor = true
    return () => {
      this.readAt = readAt
      this.held = version
    }
  }

  /** The data couldn't be read. */
  failed(): void {
    if (this.isInView && (this.held || this.isQuiet)) retry ??= setTimeout(tryAgain, RETRY_MS)
  }

  /** The data is old from now on, also what is on its way. */
  expire(): void {
    this.expiries++
  }

  /** Reads the data again if it may be old, and returns whether it is up to date then. */
  async catchUp(): Promise<boolean> {
    if (this.running || this.isOld) await this.start()
    return !this.isOld
  }

  private start(): Promise<void> {
    this.running ??= this.run().finally(() => {
      this.running = undefined
    })
    return this.running
  }

  /** Another one whenever the back end may hold other data. */
  private get version(): string {
    return `${changeCount()} ${this.expiries} ${session.token}`
  }

  private get isOld(): boolean {
    return this.held !== this.version || Date.now() - this.readAt > MAX_AGE_MS
  }

  private async run(): Promise<void> {
    // The tap that brought it into view comes first, and so does what follows on its request: both may read the data.
    await pause(0)
    await changesEnded()
    await pause(0)
    for (let attempt = 0; attempt < ATTEMPTS && this.isOld; attempt++) {
      if (await this.renew()) continue
      // What has never arrived says so, with a button.
      this.holder.hasFailed ||= this.holder.state === 'loading'
      this.failed()
      return
    }
  }

  /** Returns whether the data arrived. */
  private async renew(): Promise<boolean> {
    const { holder } = this
    if (holder.isLoading) return hasLoaded(holder)
    const { requests } = holder
    const arrived = this.begin()
    const answers = await holder.read()
    const isThere = answers.every(({ code }) => code === SUCCESS)
    if (isThere && holder.state === 'error') recoveries.value++
    // A newer request runs.
    if (requests !== holder.requests) return hasLoaded(holder)
    if (answers.some(({ code }) => code === FAILED)) return false
    arrived()
    // A deleted or refused record stays on the screen: the next action reports it.
    if (isThere) holder.show(answers.map(({ data }) => data))
    return true
  }
}
