import { type Component, shallowRef } from 'vue'
import { BackKey } from './BackKey'
import { Entry, type EntryKind, type EntryOptions, type EntryOwner, type PageSource } from './Entry'
import type { Address, PageName, ResultOf, WithArgument } from './pages'
import type { SheetOptions, ShowComponent } from './sheets'
import { TapGuard } from './TapGuard'

/** The page that a requested name leads to, and what it is opened with. */
export interface ResolvedRoute {
  /** The opened page's own name: for "/main/home" that is "/main". */
  readonly name: string
  readonly source: PageSource
  readonly argument?: unknown
  readonly query?: Readonly<Record<string, string>>
  /** This is the login page, because nobody is logged in and the requested page needs that. */
  readonly isLoginRedirect?: boolean
}

export interface OpenOptions {
  /** Opens the page even if one of the same name is on top already. */
  readonly duplicates?: boolean
}

interface UntypedOptions extends OpenOptions {
  /** It comes from a link of the back end: only pages meant for links open, and the argument is checked. */
  readonly fromLink?: boolean
  /** Whoever opens the page waits for what it is closed with. */
  readonly isAwaited?: boolean
  /** What was chosen on it before the app restarted. */
  readonly chosen?: Record<string, unknown>
}

export type ResolveRoute = (name: string, argument: unknown, fromLink: boolean) => ResolvedRoute

/** The page with the bar at the bottom. It lies under all others, and there is only one. */
const SHELL = '/main'

/** The stack of pages, sheets and dialogs. */
export class Navigator implements EntryOwner {
  /** From the bottom up; entries on their way out are still among them. */
  readonly entries = shallowRef<readonly Entry[]>([])
  /** The last page is gone; only a reload starts the app again. */
  readonly hasEnded = shallowRef(false)
  /** How far a swipe has moved the top page aside, from 0 to 1. */
  readonly swiped = shallowRef(0)

  /** The shell while it is built unseen, and the start page whose place it will take. It isn't on the stack yet. */
  private readonly prepared = shallowRef<{ readonly shell: Entry; readonly startPage: Entry } | null>(null)
  private resolveRoute: ResolveRoute | null = null
  private readonly backKey = new BackKey(
    () => this.openEntries.length,
    () => this.back(),
  )
  private readonly taps = new TapGuard(() => this.top)

  /** See `EntryOwner`. `main.ts` hands over what to do, since nothing here knows of the pages' data. */
  onLateSuccess = () => {}

  start(resolveRoute: ResolveRoute, onLateSuccess = () => {}): void {
    this.resolveRoute = resolveRoute
    this.onLateSuccess = onLateSuccess
    this.backKey.start()
    this.taps.start()
  }

  /** Opens a page by its name. The promise settles when the page closes. */
  open<Name extends PageName>(
    name: Address<Name>,
    ...[argument, options]: WithArgument<NoInfer<Name>, [options?: OpenOptions]>
  ): Promise<void> {
    return this.openUntyped(name, argument, options) as Promise<void>
  }

  /** Opens a page, and returns what it is closed with. */
  openForResult<Name extends PageName>(
    name: Address<Name>,
    ...[argument]: WithArgument<NoInfer<Name>>
  ): Promise<ResultOf<Name> | undefined> {
    return this.openUntyped(name, argument, { isAwaited: true }) as Promise<ResultOf<Name> | undefined>
  }

  /** For links and tools, whose names and arguments no compiler has seen. Everybody else calls `open` or `openForResult`. */
  openUntyped(name: string, argument?: unknown, options: UntypedOptions = {}): Promise<unknown> {
    const route = this.resolve(name, argument, options.fromLink)
    if (route.name === SHELL && this.uncoverShell()) return Promise.resolve(undefined)
    // Whoever is on the login page already isn't asked to log in a second time.
    const mayRepeat = options.duplicates && !route.isLoginRedirect
    if (!mayRepeat && route.name === this.topPage?.name) return Promise.resolve(undefined)
    const page = this.createPage(route)
    page.isAwaited = options.isAwaited ?? false
    page.chosen = options.chosen ?? {}
    return this.push(page)
  }

  /** Fetches the shell's code ahead. If that fails, the shell fetches it once more when it opens. */
  prefetchShell(): void {
    const { source } = this.resolve(SHELL, undefined)
    source.load().catch(() => {})
  }

  /** Builds the shell hidden while the start page shows an advert: its data and pictures are there when it comes up. */
  prepareShell(startPage: Entry): void {
    if (this.shell || this.prepared.value) return
    const shell = this.createPage(this.resolve(SHELL, undefined))
    this.prepared.value = { shell, startPage }
    // Unless the shell has taken the start page's place by then, nobody needs it.
    startPage.onClose(() => this.takePrepared(startPage)?.close())
  }

  isPrepared(entry: Entry): boolean {
    return this.prepared.value?.shell === entry
  }

  /** The prepared shell stands where it will stay: the browser lays out again what is moved. */
  get entriesInDocument(): readonly Entry[] {
    const { value: prepared } = this.prepared
    return this.entries.value.flatMap((entry) => (entry === prepared?.startPage ? [entry, prepared.shell] : entry))
  }

  readonly sheet: ShowComponent = this.pushComponent.bind(this, 'sheet')

  readonly dialog: ShowComponent = this.pushComponent.bind(this, 'dialog')

  /** A sheet that comes in from the right. */
  readonly drawer: ShowComponent = this.pushComponent.bind(this, 'drawer')

  /** Closes what lies above the page of that name and returns whether there is one; if not, nothing closes. */
  backTo(name: PageName): boolean {
    const page = this.openEntries.findLast((entry) => entry.name === name)
    if (page) this.closeAbove(page)
    return page !== undefined
  }

  /** Returns to the tab shell; where there is none, to the lowest page. */
  backToShell(): void {
    const [lowest] = this.openEntries
    if (!this.backTo(SHELL) && lowest) this.closeAbove(lowest)
  }

  /** Closes the pages and sheets that lie on an open page. */
  closeAbove(page: Entry): void {
    for (const entry of [...this.above(page)].reverse()) entry.close()
  }

  /** The back key: the top entry decides. Returns whether it closed. */
  back(): Promise<boolean> {
    return this.top?.goBack() ?? Promise.resolve(false)
  }

  /** Ends the app: everything closes, and with it every timer. */
  end(): void {
    for (const entry of this.openEntries.toReversed()) entry.close()
  }

  /** The topmost page, sheet or dialog. */
  get top(): Entry | undefined {
    return this.openEntries.at(-1)
  }

  get topPage(): Entry | undefined {
    return this.openEntries.findLast((entry) => entry.kind === 'page')
  }

  /** Whether people would lose something if the app restarted, or if somebody else logged in. */
  get hasUnsavedInput(): boolean {
    return this.openEntries.some((entry) => entry.name !== SHELL && entry.hasUnsavedInput())
  }

  isOnTop(entry: Entry): boolean {
    return this.top === entry
  }

  isCovered(entry: Entry): boolean {
    return this.above(entry).some((other) => other.isOpen && other.kind === 'page')
  }

  /** Whether a page above the entry has finished opening and hides all of it. */
  isFullyCovered(entry: Entry): boolean {
    // The prepared shell is laid out all the same: its pictures wouldn't load otherwise.
    if (this.isPrepared(entry)) return false
    const swipedPage = this.swiped.value > 0 ? this.topPage : undefined
    return this.above(entry).some(
      (other) => other.kind === 'page' && other.phase.value === 'entered' && other !== swipedPage,
    )
  }

  /** The topmost open entry's controller of that class. */
  findController<Type extends object>(type: abstract new (...values: never[]) => Type): Type | undefined {
    for (const entry of this.openEntries.toReversed()) {
      const controller = entry.findController(type)
      if (controller) return controller
    }
    return undefined
  }

  /** An entry tells that it has closed. It stays in the document until it has moved out, if people can see that. */
  closed(entry: Entry): void {
    this.closeSheetsOf(entry)
    const movesOut = entry.isInDocument && !this.closesUnseen(entry)
    if (!movesOut) this.drop(entry)
    if (this.openEntries.length > 0) return
    this.hasEnded.value = true
    this.backKey.leaveAppNext()
  }

  /** Opens a page in the place of an open entry, below what lies above that. Returns what the new page is closed with. */
  replace(entry: Entry, name: string, argument: unknown): Promise<unknown> {
    if (!entry.isOpen) return Promise.resolve()
    const route = this.resolve(name, argument)
    const isShell = route.name === SHELL
    if (isShell && this.backTo(SHELL)) return Promise.resolve()

    const next = (isShell && this.takePrepared(entry)) || this.createPage(route)
    // The prepared shell's code may not have arrived.
    if (next.hasFailed.value) void next.load()
    // Under another page nobody sees it move in.
    if (this.isCovered(entry)) next.phase.value = 'entered'

    // Before the new page comes in between: `closed` would no longer find them above this entry.
    this.closeSheetsOf(entry)
    const place = this.entries.value.indexOf(entry) + 1
    this.entries.value = this.entries.value.toSpliced(place, 0, next)
    entry.close()
    return next.result
  }

  /** An entry has moved in: the closed ones below it, whose place it took, can go. */
  entered(entry: Entry): void {
    if (!entry.isOpen) return
    entry.phase.value = 'entered'
    if (entry.kind !== 'page') return
    const place = this.entries.value.indexOf(entry)
    this.entries.value = this.entries.value.filter((other, index) => other.isOpen || index > place)
  }

  /** Takes an entry off the screen, once it has moved out. */
  drop(entry: Entry): void {
    this.entries.value = this.entries.value.filter((other) => other !== entry)
  }

  /** Without those on their way out. */
  private get openEntries(): Entry[] {
    return this.entries.value.filter((entry) => entry.isOpen)
  }

  private get shell(): Entry | undefined {
    return this.openEntries.find((entry) => entry.name === SHELL)
  }

  /** Brings the shell to the top if it is open or prepared, and returns whether it was. */
  private uncoverShell(): boolean {
    const startPage = this.prepared.value?.startPage
    if (startPage) void this.replace(startPage, SHELL, undefined)
    return this.backTo(SHELL)
  }

  /** The prepared shell, if it is to take the place of this page. It belongs to the caller from then on. */
  private takePrepared(page: Entry): Entry | undefined {
    const { value: prepared } = this.prepared
    if (prepared?.startPage !== page) return undefined
    this.prepared.value = null
    return prepared.shell
  }

  /** When a page closes, the sheets and dialogs right above it close, too. */
  private closeSheetsOf(page: Entry): void {
    if (page.kind !== 'page') return
    const above = this.above(page).filter(({ isOpen }) => isOpen)
    const nextPage = above.findIndex(({ kind }) => kind === 'page')
    const sheets = nextPage < 0 ? above : above.slice(0, nextPage)
    for (const sheet of sheets.reverse()) if (!sheet.outlivesPage) sheet.close()
  }

  /** Whether a page above hides the entry, or moves out at the same time: then nobody would see the entry itself move out. */
  private closesUnseen(entry: Entry): boolean {
    return this.above(entry).some((other) => other.kind === 'page' && other.phase.value !== 'entering')
  }

  private above(entry: Entry): readonly Entry[] {
    return this.entries.value.slice(this.entries.value.indexOf(entry) + 1)
  }

  private resolve(name: string, argument: unknown, fromLink = false): ResolvedRoute {
    if (!this.resolveRoute) throw new Error('The navigator was not started')
    return this.resolveRoute(name, argument, fromLink)
  }

  private createPage(route: ResolvedRoute): Entry {
    const entry = new Entry(this, 'page', route.argument, route)
    void entry.load()
    return entry
  }

  private pushComponent(
    kind: EntryKind,
    component: Component,
    props: object = {},
    options: SheetOptions = {},
  ): Promise<never> {
    const entry = new Entry(this, kind, undefined, { ...options, props: props as EntryOptions['props'] })
    entry.component.value = component
    // What people choose in a sheet or drawer counts as filled in on the page below.
    const page = this.topPage
    if (page && kind !== 'dialog') void entry.result.then((result) => page.noteSheetResult(component, result))
    return this.push(entry) as Promise<never>
  }

  private push(entry: Entry): Promise<unknown> {
    // The first page is there at once: it has nothing to move in over.
    if (this.entries.value.length === 0) entry.phase.value = 'entered'
    this.entries.value = [...this.entries.value, entry]
    this.backKey.opened()
    return entry.result
  }
}

export const navigator = new Navigator()
