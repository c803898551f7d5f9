import { markRaw, shallowRef, watch } from 'vue'
import { endWithOwner } from '@/navigation/Reactive'
import { useView, View } from '@/navigation/view'
import { changeCount, changesEnded, reactionCount } from '@/service/connection/changes'
import { session } from '@/service/connection/session'
import { pause } from '@/util/async/wait'

/** Data that was read longer ago is read again when it comes into view. */
const MAX_AGE_MS = 5 * 60_000

/** Equals no count: the data is old. */
const NEVER = -1

/** What changes while it is being read is old at once, and read again at most this often. */
const ATTEMPTS = 3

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
  /** Of all that the app changes at the back end, only comments, likes and stars show in it. */
  readonly showsReactions?: boolean
}

const days = shallowRef(0)

/** Call it when another day has begun: it brings other tasks, prices and deadlines, also to whoever is looking. */
export const renewForToday = (): void => void days.value++

const running = new Set<Renewal>()
/** In view, but outdated: their last renewal failed. */
const failed = new Set<Renewal>()

/**
 * Waits until everything that has come into view shows its present state, and returns whether it does. For requests that
 * turn what is shown into its opposite.
 */
export async function whenRenewed(): Promise<boolean> {
  for (const renewal of failed) renewal.start()
  const awaited = () => [...running].filter(({ isInView }) => isInView)
  while (awaited().length > 0) await Promise.all(awaited().map(({ ended }) => ended))
  return failed.size === 0
}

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
  const renewal = new Renewal(renew)
  void renew()
}

/**
 * Keeps data of the back end from growing old. What comes into view again, since the page or sheet above it has closed, its
 * tab was chosen or the app came to the front, is read once more if it may have changed meanwhile; what is in view, when
 * another day begins.
 */
export class Renewal {
  isInView = false
  /** Resolves when the last renewal is over, however it went. */
  ended: Promise<void> | undefined
  /** The running renewal; the next page of a list waits for it. */
  reading: Promise<boolean> | undefined
  /** 0: it was asked for, but has never arrived. */
  private readAt: number | undefined
  private changes = NEVER
  private reader = ''
  private readonly countChanges: () => number

  /** `renew` reads the data without a sign on the screen, and returns whether it arrived. */
  constructor(
    private readonly renew: () => Promise<boolean>,
    { renews = true, isLive = false, isShown = () => true, showsReactions = false }: RenewalOptions = {},
  ) {
    this.countChanges = showsReactions ? reactionCount : changeCount
    // The objects that hold it are reactive.
    markRaw(this)
    const pageView = renews && useView()
    if (!pageView) return
    const view = () => (isShown() ? pageView() : View.none)
    this.isInView = view() > View.none
    watch([view, days, () => session.token], ([now, today], [before, yesterday]) => {
      this.isInView = now > View.none
      if (!this.isInView) failed.delete(this)
      if ((now < before && isLive) || today !== yesterday) this.changes = NEVER
      if (now >= before && this.isInView && this.readAt !== undefined) this.start()
    })
    endWithOwner(() => {
      this.isInView = false
      failed.delete(this)
    })
  }

  /** The data is being read from now on. Call what it returns when the data has arrived. */
  begin(): () => void {
    const [readAt, changes, reader] = [Date.now(), this.countChanges(), session.token]
    this.readAt ??= 0
    return () => {
      this.readAt = readAt
      this.changes = changes
      this.reader = reader
      failed.delete(this)
    }
  }

  /** Reads the data again if it is old. */
  start(): void {
    if (running.has(this)) return
    running.add(this)
    this.ended = this.run().finally(() => running.delete(this))
  }

  private get isOld(): boolean {
    if (this.changes !== this.countChanges() || this.reader !== session.token) return true
    return Date.now() - (this.readAt ?? 0) > MAX_AGE_MS
  }

  private async run(): Promise<void> {
    // The tap that brought it into view comes first, and so does what follows on its request: both may read the data.
    await pause(0)
    await changesEnded()
    await pause(0)
    for (let attempt = 0; attempt < ATTEMPTS && this.isOld; attempt++) {
      this.reading = this.renew()
      const hasArrived = await this.reading
      this.reading = undefined
      if (hasArrived) continue
      // The page may have been left, or have read the data by itself. What has never arrived shows no old state.
      if (this.isInView && this.isOld && this.readAt) failed.add(this)
      return
    }
  }
}
