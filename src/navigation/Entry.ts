import { type Component, markRaw, shallowRef, watch } from 'vue'
import type { Address, PageName, ResultOf, WithArgument } from './pages'

export type EntryKind = 'page' | 'sheet' | 'dialog' | 'drawer'

/**
 * Returns whether the entry may close. Called for every way back: the arrow, the back key, a swipe, a tap beside a sheet. Code that
 * closes or replaces an entry doesn't ask.
 */
export type LeaveGuard = () => boolean | Promise<boolean>

export interface PageSource {
  /** The page, once its code is there. */
  readonly ready: Component | null
  /** A field has the focus as the page opens. Phones bring the keyboard only if that happens within the tap. */
  readonly focuses?: true
  /** Guards the page before its code is there. Most pages need no guard until they are built, and set it then. */
  readonly beforeLeave?: LeaveGuard
  load(): Promise<Component>
}

export interface EntryOptions extends Pick<PageSource, 'focuses'> {
  /** Where a page comes from. */
  readonly source?: PageSource
  /** A page's name in the table of pages; a sheet or dialog has none. */
  readonly name?: string
  /** The pairs behind "?" in the requested name. */
  readonly query?: Readonly<Record<string, string>>
  readonly props?: Readonly<Record<string, unknown>>
  /** Whether a tap beside a sheet or dialog closes it. */
  readonly dismissible?: boolean
  /** Whether the back key leaves it open, too: only its own buttons close it. */
  readonly persistent?: boolean
  /** Whether it stays when the page below closes: it belongs to the app, not to that page. */
  readonly outlivesPage?: boolean
}

/** The part of the navigator that an entry calls. */
export interface EntryOwner {
  closed(entry: Entry): void
  isOnTop(entry: Entry): boolean
  isCovered(entry: Entry): boolean
  replace(entry: Entry, name: string, argument: unknown): Promise<unknown>
  /**
   * Somebody has left a form while it was being sent, and its request has worked only now. The page below had read its data
   * before that, and has to read it again.
   */
  onLateSuccess(): void
}

let lastId = 0

/** One page, sheet or dialog on the stack, and the handle to it. */
export class Entry<Argument = unknown, Result = unknown> {
  readonly id = ++lastId
  readonly name: string
  readonly query: Readonly<Record<string, string>>
  readonly props: Readonly<Record<string, unknown>>
  readonly dismissible: boolean
  readonly outlivesPage: boolean

  /** Settles when the entry closes, for any reason. */
  readonly result: Promise<Result | undefined>
  private settle!: (result: never) => void
  private readonly closeHandlers: (() => void)[] = []

  /** The component that it shows; null while the page's code is on its way. */
  readonly component = shallowRef<Component | null>(null)
  /** There is nothing to show: the page's code didn't arrive, or the page broke down. */
  readonly hasFailed = shallowRef(false)
  readonly phase = shallowRef<'entering' | 'entered' | 'leaving'>('entering')
  /**
   * Whether its first frame has been drawn. That is an empty page, or a sheet's veil, so that a tap is answered at once. The
   * content and other slow parts are built afterwards.
   */
  readonly hasFirstFrame = shallowRef(false)
  /** It has come into the document, so it moves out before it is removed. */
  isInDocument = false
  /** Filled by `useController`. */
  readonly controllers = new Map<unknown, object>()

  private guard: LeaveGuard | null = null
  /** How to close each menu or panel that lies open over its content, in the order of their opening. */
  private readonly panels: (() => void)[] = []
  /** How many of its main buttons are at work. Meanwhile nothing in it can be changed: what people see is what is sent. */
  readonly sendingButtons = shallowRef(0)

  /** Somebody has typed into it. */
  wasTypedIn = false
  /** The sheets in which somebody has chosen something for it. */
  private readonly sheetsWithChoice = new Set<Component>()
  /** Whether people would lose input if it closed. Forms say that themselves (`beforeLeave`), elsewhere typed text counts. */
  hasUnsavedInput = () => this.wasTypedIn

  /** An order goes out from it, and the payment page takes its place. No restart of the app opens it again. */
  isOrderForm = false
  /** Another page waits for what it is closed with. After a restart nobody would, so the app doesn't open it again. */
  isAwaited = false
  /** What people have chosen in the fields given to `keepChoices`, by the names of these fields. */
  chosen: Record<string, unknown> = {}

  constructor(
    private readonly owner: EntryOwner,
    readonly kind: EntryKind,
    public argument: Argument,
    private readonly options: EntryOptions = {},
  ) {
    this.name = options.name ?? ''
    this.query = options.query ?? {}
    this.props = options.props ?? {}
    this.dismissible = options.dismissible ?? true
    this.outlivesPage = options.outlivesPage ?? false
    this.guard = this.firstGuard
    this.result = new Promise((resolve) => {
      this.settle = resolve as (result: never) => void
    })
    markRaw(this)
  }

  get isOpen(): boolean {
    return this.phase.value !== 'leaving'
  }

  /** Nothing lies above it, not even a sheet. Can be watched. */
  get isOnTop(): boolean {
    return this.owner.isOnTop(this)
  }

  /** Another page lies above it; sheets and dialogs don't count. Can be watched. */
  get isCovered(): boolean {
    return this.owner.isCovered(this)
  }

  get focuses(): boolean {
    return this.options.focuses ?? this.options.source?.focuses ?? false
  }

  /** Whether its content is built: after the first frame, or at once if a field in it has the focus from the start. */
  get isBuilt(): boolean {
    return this.hasFirstFrame.value || this.focuses
  }

  /** Fetches the page's code and shows the page; called again when that failed. */
  async load(): Promise<void> {
    const source = this.options.source
    if (!source) return
    this.hasFailed.value = false
    this.component.value = source.ready
    if (source.ready) return
    try {
      const page = await source.load()
      // A page that was left meanwhile must not start: nothing would end its timers.
      if (this.isOpen) this.component.value = markRaw(page)
    } catch {
      this.hasFailed.value = true
    }
  }

  /** For a page that broke down: ends all that it had created, and offers to load it again. */
  fail(): void {
    this.runCloseHandlers()
    this.controllers.clear()
    this.guard = this.firstGuard
    this.component.value = null
    this.hasFailed.value = true
  }

  /** Its controller of that class, once a piece of the page has asked for one. */
  findController<Type extends object>(type: abstract new (...values: never[]) => Type): Type | undefined {
    const controller = this.controllers.get(type)
    return controller instanceof type ? controller : undefined
  }

  /** Closes this entry, also when other pages lie above it. A page takes its sheets along. */
  close(result?: Result): void {
    if (!this.isOpen) {
      // A form's request has worked after people had left the form.
      if (this.kind === 'page') this.owner.onLateSuccess()
      return
    }
    this.phase.value = 'leaving'
    this.owner.closed(this)
    this.settle(result as never)
    this.runCloseHandlers()
  }

  /** Opens a page in place of this one; does nothing if this one has closed. */
  replace<Name extends PageName>(
    name: Address<Name>,
    ...[argument]: WithArgument<NoInfer<Name>>
  ): Promise<ResultOf<Name> | undefined> {
    return this.owner.replace(this, name, argument) as Promise<ResultOf<Name> | undefined>
  }

  /** Runs when the page closes or breaks down; at once if it has closed already. */
  onClose(handler: () => void): void {
    if (this.isOpen) this.closeHandlers.push(handler)
    else handler()
  }

  /** Lets the entry refuse to go back. A later guard takes the place of an earlier one. */
  beforeLeave(guard: LeaveGuard, hasUnsavedInput = this.hasUnsavedInput): void {
    this.guard = guard
    this.hasUnsavedInput = hasUnsavedInput
  }

  /**
   * The arrow: closes the entry with all that is open in it, if its guard agrees, and returns whether it did. Unless the guard
   * is asynchronous, it closes at once.
   */
  async leave(): Promise<boolean> {
    const answer = this.guard?.() ?? true
    const allowed = answer instanceof Promise ? await answer : answer
    if (allowed) this.close()
    return allowed
  }

  /** The back key: an open menu or panel closes first. Returns whether the entry closed. */
  async goBack(): Promise<boolean> {
    const closePanel = this.panels.at(-1)
    if (!closePanel) return this.leave()
    closePanel()
    return false
  }

  /**
   * Lets the back key close a menu or panel of the entry while one is open, and the entry only after that. Ends with the
   * component or controller that asks for it.
   */
  closePanelOnBack(isOpen: () => boolean, close: () => void): void {
    watch(
      isOpen,
      (opened, _, onCleanup) => {
        if (!opened) return
        this.panels.push(close)
        onCleanup(() => this.panels.splice(this.panels.indexOf(close), 1))
      },
      { immediate: true, flush: 'sync' },
    )
  }

  /**
   * What a tap acts on: the menu or panel that was opened last, or the entry itself. It is only compared with an earlier one,
   * so a panel is represented by the function that closes it.
   */
  get topLayer(): unknown {
    return this.panels.at(-1) ?? this
  }

  /** Whether its main button is at work, and nothing lies above it, such as a question that the button asks first. */
  get isSending(): boolean {
    return this.sendingButtons.value > 0 && this.isOnTop
  }

  /**
   * Whether somebody has typed something into it, or chosen something in a sheet. Forms ask this in their `beforeLeave`.
   * Elsewhere only typed text counts (see `hasUnsavedInput`), because a choice is quickly made again.
   */
  get wasFilledIn(): boolean {
    return this.wasTypedIn || this.sheetsWithChoice.size > 0
  }

  /** Takes what a sheet above it closed with: null takes back the earlier choice, undefined changes nothing. */
  noteSheetResult(sheet: Component, result: unknown): void {
    if (result === null) this.sheetsWithChoice.delete(sheet)
    else if (result !== undefined) this.sheetsWithChoice.add(sheet)
  }

  /**
   * What people choose in these fields of `holder` is chosen again when the page reopens after a restart of the app. Call this
   * before the page loads its data, which may depend on them.
   */
  keepChoices<Holder extends object, Field extends keyof Holder & string>(holder: Holder, ...fields: Field[]): void {
    for (const field of fields) {
      if (field in this.chosen) holder[field] = this.chosen[field] as Holder[Field]
      // A getter, so that the latest choice is there when the app stores its open pages.
      Object.defineProperty(this.chosen, field, { get: () => holder[field], enumerable: true, configurable: true })
    }
  }

  /** The guard until the page sets one of its own. */
  private get firstGuard(): LeaveGuard | null {
    return this.options.persistent ? () => false : (this.options.source?.beforeLeave ?? null)
  }

  private runCloseHandlers(): void {
    for (const handler of this.closeHandlers.splice(0)) handler()
  }
}
