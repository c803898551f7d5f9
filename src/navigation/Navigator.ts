import { type Component, shallowRef } from 'vue'
import { BackKey } from './BackKey'
import { Entry, type EntryKind, type EntryOptions, type EntryOwner, type PageSource } from './Entry'

/** What a requested name leads to. */
export interface Destination {
  /** The name that the opened page bears. */
  readonly name: string
  readonly parameters: Readonly<Record<string, string>>
  /** Whether the page gets the argument: the login page that a guard put in its place doesn't. */
  readonly takesArgument: boolean
  readonly source: PageSource
}

export interface OpenOptions {
  /** Opens the page even when one of the same name is the current one. */
  readonly duplicates?: boolean
  /** The name comes from a link of the back end, which reaches only the pages meant for links. */
  readonly fromLink?: boolean
}

export type FindRoute = (name: string, fromLink: boolean) => Destination

type Props<View> = View extends new () => { $props: infer Given } ? Given : Record<string, unknown>

/** What a sheet emits with `close`, if it does. */
type ResultOf<View> = Props<View> extends { onClose?: (result: infer Result) => unknown } ? Result : undefined

type SheetOptions = Pick<EntryOptions, 'dismissible' | 'persistent'>

/** The stack of pages, sheets and dialogs. */
export class Navigator implements EntryOwner {
  /** From the bottom up; entries on their way out are still among them. */
  readonly entries = shallowRef<readonly Entry[]>([])
  /** The last page is gone; only a reload starts the app again. */
  readonly hasEnded = shallowRef(false)
  /** How far a swipe has drawn the top page aside, from 0 to 1. */
  readonly swiped = shallowRef(0)

  private findRoute: FindRoute | null = null
  private readonly backKey = new BackKey(
    () => this.live.length,
    () => this.back(),
  )

  start(findRoute: FindRoute): void {
    this.findRoute = findRoute
    this.backKey.start()
  }

  /** Opens a page by its name and answers what it was closed with. */
  open<Result = unknown>(name: string, argument?: unknown, options: OpenOptions = {}): Promise<Result | undefined> {
    const destination = this.find(name, options.fromLink)
    // Whoever is on the login page already isn't asked to log in a second time.
    const mayRepeat = options.duplicates && destination.takesArgument
    if (!mayRepeat && destination.name === this.topPage?.name) return Promise.resolve(undefined)
    return this.push(this.createPage(destination, argument)) as Promise<Result | undefined>
  }

  /** Opens a page in place of the topmost one, unless that is the page. Pages replace themselves with `entry.replace`. */
  replaceTop(name: string, argument?: unknown): void {
    const top = this.topPage
    if (!top) void this.open(name, argument)
    else if (top.name !== name) void this.openInPlaceOf(top, name, argument)
  }

  sheet<View extends Component>(
    view: View,
    props?: Omit<Props<View>, 'onClose'>,
    options?: SheetOptions,
  ): Promise<ResultOf<View> | undefined> {
    return this.pushView('sheet', view, props, options)
  }

  dialog<View extends Component>(
    view: View,
    props?: Omit<Props<View>, 'onClose'>,
    options?: SheetOptions,
  ): Promise<ResultOf<View> | undefined> {
    return this.pushView('dialog', view, props, options)
  }

  /** Closes what lies above the page of that name; the lowest page stays when none bears it. */
  backTo(name: string): void {
    for (const entry of this.live.slice(1).reverse()) {
      if (this.topPage === entry && entry.name === name) return
      entry.close()
    }
  }

  /** The back key: the top entry decides. Answers whether it went. */
  back(): Promise<boolean> {
    const top = this.live.at(-1)
    return top ? top.goBack() : Promise.resolve(false)
  }

  /** Ends the app: everything closes, and with it every timer. */
  end(): void {
    for (const entry of this.live.toReversed()) entry.close()
  }

  get topPage(): Entry | undefined {
    return this.live.findLast((entry) => entry.kind === 'page')
  }

  isOnTop(entry: Entry): boolean {
    return this.live.at(-1) === entry
  }

  isCovered(entry: Entry): boolean {
    return this.above(entry).some((other) => other.isOpen && other.kind === 'page')
  }

  /** Whether nothing of the entry can be seen: a page above it has come to rest. */
  isHidden(entry: Entry): boolean {
    const drawnAside = this.swiped.value > 0 ? this.topPage : undefined
    return this.above(entry).some(
      (other) => other.kind === 'page' && other.phase.value === 'settled' && other !== drawnAside,
    )
  }

  /** The topmost open entry's controller of that class. */
  findController<Type extends object>(type: abstract new (...values: never[]) => Type): Type | undefined {
    for (const entry of this.live.toReversed()) {
      const controller = entry.controllers.get(type)
      if (controller) return controller as Type
    }
    return undefined
  }

  remove(entry: Entry): void {
    if (!entry.wasDrawn || this.isBuried(entry)) this.drop(entry)
    else this.entries.value = [...this.entries.value]
    if (this.live.length > 0) return
    this.hasEnded.value = true
    this.backKey.leave()
  }

  openInPlaceOf(entry: Entry, name: string, argument: unknown): Promise<unknown> {
    if (!entry.isOpen) return Promise.resolve()
    const next = this.createPage(this.find(name), argument)
    if (this.isCovered(entry)) next.phase.value = 'settled'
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

  /** Nobody would see it move out. */
  private isBuried(entry: Entry): boolean {
    return this.above(entry).some((other) => other.kind === 'page' && other.phase.value !== 'entering')
  }

  private above(entry: Entry): readonly Entry[] {
    return this.entries.value.slice(this.entries.value.indexOf(entry) + 1)
  }

  private find(name: string, fromLink = false): Destination {
    if (!this.findRoute) throw new Error('The navigator was not started')
    return this.findRoute(name, fromLink)
  }

  private createPage(destination: Destination, argument: unknown): Entry {
    const entry = new Entry(this, 'page', destination.takesArgument ? argument : undefined, destination)
    void entry.load()
    return entry
  }

  private pushView(kind: EntryKind, view: Component, props: object = {}, options: SheetOptions = {}): Promise<never> {
    const entry = new Entry(this, kind, undefined, { ...options, props: props as EntryOptions['props'] })
    entry.view.value = view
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
