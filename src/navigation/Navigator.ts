import { type Component, shallowRef } from 'vue'
import { BackKey } from './BackKey'
import { Entry, type EntryKind, type EntryOptions, type EntryOwner, type PageSource } from './Entry'
import type { Address, PageName, ResultOf, Way, WithArgument } from './pages'
import type { SheetOptions, ShowView } from './sheets'
import { TapGuard } from './TapGuard'

/** What a requested name leads to. */
export interface Destination {
  /** The name that the opened page bears. */
  readonly name: string
  readonly source: PageSource
  readonly argument?: unknown
  readonly parameters?: Readonly<Record<string, string>>
  /** A guard put it in the place of the page that was asked for. */
  readonly isDetour?: boolean
}

export interface OpenOptions {
  /** Opens the page even when one of the same name is the current one. */
  readonly duplicates?: boolean
}

interface TextOptions extends OpenOptions {
  /** It comes from a link of the back end, which reaches only the pages meant for links, and whose argument is checked. */
  readonly fromLink?: boolean
  /** Somebody goes on with what the page is closed with. */
  readonly isAwaited?: boolean
  /** What was chosen on it before the app started anew. */
  readonly chosen?: Record<string, unknown>
}

export type FindRoute = (name: string, argument: unknown, fromLink: boolean) => Destination

const SHELL = '/main'

/** The stack of pages, sheets and dialogs. */
export class Navigator implements EntryOwner {
  /** From the bottom up; entries on their way out are still among them. */
  readonly entries = shallowRef<readonly Entry[]>([])
  /** The last page is gone; only a reload starts the app again. */
  readonly hasEnded = shallowRef(false)
  /** How far a swipe has drawn the top page aside, from 0 to 1. */
  readonly swiped = shallowRef(0)

  /** The shell while it is built unseen, and the page whose place it will take. It isn't on the stack yet. */
  private readonly prepared = shallowRef<{ readonly shell: Entry; readonly after: Entry } | null>(null)
  private findRoute: FindRoute | null = null
  private readonly backKey = new BackKey(
    () => this.live.length,
    () => this.back(),
  )
  readonly taps = new TapGuard(() => this.top)

  onLateEnd = () => {}

  start(findRoute: FindRoute, onLateEnd = () => {}): void {
    this.findRoute = findRoute
    this.onLateEnd = onLateEnd
    this.backKey.start()
    this.taps.start()
  }

  /** Opens a page by its name. The promise settles when it goes. */
  open<Name extends PageName>(
    name: Address<Name>,
    ...[argument, options]: WithArgument<NoInfer<Name>, [options?: OpenOptions]>
  ): Promise<void> {
    return this.openByText(name, argument, options) as Promise<void>
  }

  /** Opens a page for what it is closed with. */
  resultOf<Name extends PageName>(
    name: Address<Name>,
    ...[argument]: WithArgument<NoInfer<Name>>
  ): Promise<ResultOf<Name> | undefined> {
    return this.openByText(name, argument, { isAwaited: true }) as Promise<ResultOf<Name> | undefined>
  }

  /** Opens the page that a table or a function chose. */
  follow([name, argument]: Way, options?: OpenOptions): Promise<unknown> {
    return this.openByText(name, argument, options)
  }

  /** The way in for links and tools, whose names and arguments no compiler has seen. */
  openByText(name: string, argument?: unknown, options: TextOptions = {}): Promise<unknown> {
    const destination = this.find(name, argument, options.fromLink)
    if (destination.name === SHELL && this.returnToShell()) return Promise.resolve(undefined)
    // Whoever is on the login page already isn't asked to log in a second time.
    const mayRepeat = options.duplicates && !destination.isDetour
    if (!mayRepeat && destination.name === this.topPage?.name) return Promise.resolve(undefined)
    const page = this.createPage(destination)
    page.isAwaited = options.isAwaited ?? false
    page.chosen = options.chosen ?? {}
    return this.push(page)
  }

  /** Only brings the shell's code. When that fails, the shell asks for it again. */
  fetchShell(): void {
    const { source } = this.find(SHELL, undefined)
    source.load().catch(() => {})
  }

  /** Builds the shell hidden, so that its data and pictures are there when it replaces that page. */
  prepareShell(after: Entry): void {
    if (this.shell || this.prepared.value) return
    const shell = this.createPage(this.find(SHELL, undefined))
    this.prepared.value = { shell, after }
    after.onClose(() => this.takePrepared(after)?.close())
  }

  isPrepared(entry: Entry): boolean {
    return this.prepared.value?.shell === entry
  }

  /** The entries in the document. The prepared shell already has its final place: moving it costs a new layout. */
  get drawn(): readonly Entry[] {
    const { value: prepared } = this.prepared
    return this.entries.value.flatMap((entry) => (entry === prepared?.after ? [entry, prepared.shell] : entry))
  }

  readonly sheet: ShowView = this.pushView.bind(this, 'sheet')

  readonly dialog: ShowView = this.pushView.bind(this, 'dialog')

  /** A sheet that comes in from the right. */
  readonly drawer: ShowView = this.pushView.bind(this, 'drawer')

  /** Closes what lies above the page of that name and returns whether there is one; if not, nothing closes. */
  backTo(name: PageName): boolean {
    const page = this.live.findLast((entry) => entry.name === name)
    if (page) this.closeAbove(page)
    return page !== undefined
  }

  /** Returns to the tab shell; where there is none, to the lowest page. */
  backToShell(): void {
    const [lowest] = this.live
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
    for (const entry of this.live.toReversed()) entry.close()
  }

  /** The topmost page, sheet or dialog. */
  get top(): Entry | undefined {
    return this.live.at(-1)
  }

  get topPage(): Entry | undefined {
    return this.live.findLast((entry) => entry.kind === 'page')
  }

  /** Whether something would be lost if the app started anew, or somebody else went on with it. */
  get holdsInput(): boolean {
    return this.live.some((entry) => entry.name !== SHELL && entry.holdsInput())
  }

  isOnTop(entry: Entry): boolean {
    return this.top === entry
  }

  isCovered(entry: Entry): boolean {
    return this.above(entry).some((other) => other.isOpen && other.kind === 'page')
  }

  /** Whether a page above the entry has finished opening and hides all of it. */
  isHidden(entry: Entry): boolean {
    // The prepared shell is laid out all the same: its pictures wouldn't load otherwise.
    if (this.isPrepared(entry)) return false
    const drawnAside = this.swiped.value > 0 ? this.topPage : undefined
    return this.above(entry).some(
      (other) => other.kind === 'page' && other.phase.value === 'settled' && other !== drawnAside,
    )
  }

  /** The topmost open entry's controller of that class. */
  findController<Type extends object>(type: abstract new (...values: never[]) => Type): Type | undefined {
    for (const entry of this.live.toReversed()) {
      const controller = entry.findController(type)
      if (controller) return controller
    }
    return undefined
  }

  remove(entry: Entry): void {
    this.closeSheetsOf(entry)
    if (!entry.wasDrawn || this.isBuried(entry)) this.drop(entry)
    else this.entries.value = [...this.entries.value]
    if (this.live.length > 0) return
    this.hasEnded.value = true
    this.backKey.leave()
  }

  openInPlaceOf(entry: Entry, name: string, argument: unknown): Promise<unknown> {
    if (!entry.isOpen) return Promise.resolve()
    const destination = this.find(name, argument)
    const isShell = destination.name === SHELL
    if (isShell && this.backTo(SHELL)) return Promise.resolve()
    const next = (isShell && this.takePrepared(entry)) || this.createPage(destination)
    if (next.hasFailed.value) void next.load()
    if (this.isCovered(entry)) next.phase.value = 'settled'
    this.closeSheetsOf(entry)
    const place = this.entries.value.indexOf(entry) + 1
    this.entries.value = this.entries.value.toSpliced(place, 0, next)
    entry.close()
    return next.result
  }

  /** An entry has moved in; what it took the place of can go. */
  arrived(entry: Entry): void {
    if (!entry.isOpen) return
    entry.phase.value = 'settled'
    if (entry.kind !== 'page') return
    const place = this.entries.value.indexOf(entry)
    this.entries.value = this.entries.value.filter((other, index) => other.isOpen || index > place)
  }

  /** An entry has moved out. */
  drop(entry: Entry): void {
    this.entries.value = this.entries.value.filter((other) => other !== entry)
  }

  private get live(): Entry[] {
    return this.entries.value.filter((entry) => entry.isOpen)
  }

  private get shell(): Entry | undefined {
    return this.live.find((entry) => entry.name === SHELL)
  }

  /** Brings the only shell to the top, and returns whether it was open or prepared. */
  private returnToShell(): boolean {
    const after = this.prepared.value?.after
    if (after) void this.openInPlaceOf(after, SHELL, undefined)
    return this.backTo(SHELL)
  }

  private takePrepared(after: Entry): Entry | undefined {
    const { value: prepared } = this.prepared
    if (prepared?.after !== after) return undefined
    this.prepared.value = null
    return prepared.shell
  }

  /** Closes the sheets that a page has opened along with the page. */
  private closeSheetsOf(page: Entry): void {
    if (page.kind !== 'page') return
    const above = this.above(page).filter(({ isOpen }) => isOpen)
    const next = above.findIndex(({ kind }) => kind === 'page')
    for (const sheet of above.slice(0, next < 0 ? undefined : next).reverse()) if (!sheet.outlivesPage) sheet.close()
  }

  /** A page hides how it closes. */
  private isBuried(entry: Entry): boolean {
    return this.above(entry).some((other) => other.kind === 'page' && other.phase.value !== 'entering')
  }

  private above(entry: Entry): readonly Entry[] {
    return this.entries.value.slice(this.entries.value.indexOf(entry) + 1)
  }

  private find(name: string, argument: unknown, fromLink = false): Destination {
    if (!this.findRoute) throw new Error('The navigator was not started')
    return this.findRoute(name, argument, fromLink)
  }

  private createPage(destination: Destination): Entry {
    const entry = new Entry(this, 'page', destination.argument, destination)
    void entry.load()
    return entry
  }

  private pushView(kind: EntryKind, view: Component, props: object = {}, options: SheetOptions = {}): Promise<never> {
    const entry = new Entry(this, kind, undefined, { ...options, props: props as EntryOptions['props'] })
    entry.view.value = view
    const page = this.topPage
    if (page && kind !== 'dialog') void entry.result.then((choice) => page.noteChoice(view, choice))
    return this.push(entry) as Promise<never>
  }

  private push(entry: Entry): Promise<unknown> {
    if (this.entries.value.length === 0) entry.phase.value = 'settled'
    this.entries.value = [...this.entries.value, entry]
    this.backKey.opened()
    return entry.result
  }
}

export const navigator = new Navigator()
