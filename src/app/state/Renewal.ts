import { markRaw, watch } from 'vue'
import { endWithOwner } from '@/navigation/Reactive'
import { useView, View } from '@/navigation/view'
import { changeCount, changesEnded, news } from '@/service/connection/changes'
import { personHere, session } from '@/service/connection/session'
import { pause } from '@/util/async/wait'

/** Data that was read longer ago is read again when it comes into view. */
const MAX_AGE_MS = 5 * 60_000

/** What changes while it is being read is old at once, and read again at most this often. */
const ATTEMPTS = 3

/** After so long, or once the phone is connected again, whatever in view couldn't be renewed is tried again. */
const RETRY_MS = 5000

export interface RenewalOptions {
  /**
   * Whether the data is read again by itself: yes unless told otherwise. Not what fills a form or is counted when asked for,
   * nor tabs of which the chosen one is known by its place.
   */
  readonly renews?: boolean
  /** Others change it at any time, as the groups of a group buy: it is read again whenever it comes into view. */
  readonly isLive?: boolean
  /** Whether the page shows it: for one of several tabs, say. */
  readonly isShown?: () => boolean
}

let retry: ReturnType<typeof setTimeout> | undefined

const tryAgain = (): void => void news.value++

// Tests without a browser import this too.
if ('window' in globalThis) window.addEventListener('online', tryAgain)

/**
 * For data of the back end that neither a `Loader` nor a `Pager` holds: it is read now, and again like theirs. `read`
 * returns whether it arrived.
 */
export function renewInView(read: () => Promise<boolean>): void {
  const renew = async () => {
    const arrived = renewal.begin()
    const hasArrived = await read()
    if (hasArrived) arrived()
    return hasArrived
  }
  const renewal = new Renewal({ renew })
  void renew()
}

/** What a `Loader` and a `Pager` are to whoever needs their present data. */
export interface Holder {
  readonly renewal: Renewal
  readonly isLoading: boolean
  readonly hasFailed: boolean
}

interface Reader {
  /** Reads the data without a sign on the screen, and returns whether it arrived. */
  renew(): Promise<boolean>
  /** Removes what was read by a user who isn't here any more. */
  forget?(): void
}

/**
 * Keeps data of the back end from growing old. What comes into view again, since the page or sheet above it has closed, its
 * tab was chosen or the app came to the front, is read once more if it may have changed meanwhile; what is in view, when
 * there are `news`.
 */
export class Renewal {
  /** The running renewal's request; the next page of a list waits for it. */
  reading: Promise<boolean> | undefined
  private isInView = false
  private running: Promise<void> | undefined
  private wasAskedFor = false
  private readAt = 0
  /** What `present` was when the data was read; undefined until it has arrived. */
  private known: string | undefined
  /** How often it was found to be old for a reason of its own. */
  private expiries = 0

  constructor(
    private readonly reader: Reader,
    { renews = true, isLive = false, isShown = () => true }: RenewalOptions = {},
  ) {
    // The objects that hold it are reactive.
    markRaw(this)
    const pageView = renews && useView()
    if (!pageView) return
    const view = () => (isShown() ? pageView() : View.none)
    this.isInView = view() > View.none
    let person = personHere()
    watch([view, news, () => session.token], ([now], [before, , lastToken]) => {
      this.isInView = now > View.none
      if (isLive && now > before) this.expiries++
      if (lastToken && person !== personHere()) reader.forget?.()
      person = personHere()
      if (now >= before && this.isInView && this.wasAskedFor) void this.start()
    })
    endWithOwner(() => {
      this.isInView = false
    })
  }

  /** The data is being read from now on. Call what it returns when the data has arrived. */
  begin(): () => void {
    const [readAt, known] = [Date.now(), this.present]
    this.wasAskedFor = true
    return () => {
      this.readAt = readAt
      this.known = known
    }
  }

  /** The data is gone. */
  forget(): void {
    this.known = undefined
  }

  /** Reads the data again if it may be old, and returns whether it is the present one then. */
  async isPresent(): Promise<boolean> {
    if (this.running || this.isOld) await this.start()
    return !this.isOld
  }

  /** The same for data that others may have changed since it was read, however new it is. */
  readAnew(): Promise<boolean> {
    this.expiries++
    return this.isPresent()
  }

  /** Resolves when a renewal that is under way has ended. */
  async hasEnded(): Promise<void> {
    await this.running
  }

  private start(): Promise<void> {
    this.running ??= this.run().finally(() => {
      this.running = undefined
    })
    return this.running
  }

  /** Whatever makes the data old when it changes. */
  private get present(): string {
    return `${changeCount()} ${this.expiries} ${session.token}`
  }

  private get isOld(): boolean {
    return this.known !== this.present || Date.now() - this.readAt > MAX_AGE_MS
  }

  private async run(): Promise<void> {
    // The tap that brought it into view comes first, and so does what follows on its request: both may read the data.
    await pause(0)
    await changesEnded()
    await pause(0)
    for (let attempt = 0; attempt < ATTEMPTS && this.isOld; attempt++) {
      this.reading = this.reader.renew()
      const hasArrived = await this.reading
      this.reading = undefined
      if (hasArrived) continue
      // What has never arrived says so, with a button.
      if (!this.isInView || this.known === undefined) return
      clearTimeout(retry)
      retry = setTimeout(tryAgain, RETRY_MS)
      return
    }
  }
}
