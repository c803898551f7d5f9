import { type Change, openDatabase, read, write } from './database.ts'
import { dataFolder, NotSaved, writing } from './dataFolder.ts'
import { asOf } from './time.ts'

export interface Row {
  readonly id: number
}

type Values<Item> = Partial<Omit<Item, 'id'>>

/** Rows that a seed brings have ids up to this one, added rows have higher ones. */
const LAST_SEED_ID = 100_000

export const isSeeded = ({ id }: Row) => id <= LAST_SEED_ID

/** The time that seeded dates are relative to. */
let seededAt = 0
let isUntouched = true
/** Incremented when the store is closed, so that collections reload. */
let opening = 0

const database = () => openDatabase(dataFolder())

const dayOf = (time: number) => new Date(time).toDateString()

/** A transaction sees one day: what it has changed isn't in the file yet, where the next day's rows would miss it. */
const clock = () => running?.startedAt ?? Date.now()

/**
 * Seeded dates move along with today until the first change. From then on they are fixed, so that a seeded letter stays
 * older than its answer.
 */
function seedTime(): number {
  if (!seededAt) {
    const [stored] = read<number>(database(), 'seededAt')
    isUntouched = !stored
    seededAt = stored?.[1] ?? 0
  }
  if (isUntouched && dayOf(seededAt) !== dayOf(clock())) seededAt = clock()
  return seededAt
}

/** The next look into a collection reads the file again. */
export function closeStore(): void {
  seededAt = 0
  opening++
}

interface Work {
  /** Undo its changes; run in reverse order. */
  readonly undoings: (() => void)[]
  readonly whenSaved: (() => void)[]
  readonly changes: Change[]
  readonly startedAt: number
}

let running: Work | undefined

/**
 * A transaction: work that throws is rolled back, and finished work is saved before anybody is told of it. It is
 * synchronous, so no other request sees it half done.
 */
export function allOrNothing<Result>(work: () => Result): Result {
  const outer = running
  const own: Work = { undoings: [], whenSaved: [], changes: [], startedAt: clock() }
  running = own
  let result: Result
  try {
    result = work()
    if (result instanceof Promise) throw new Error('Work on the store must not wait')
    if (!outer) save(own.changes)
  } catch (error) {
    for (const undo of own.undoings.reverse()) undo()
    throw error
  } finally {
    running = outer
  }
  if (outer) {
    outer.undoings.push(...own.undoings)
    outer.changes.push(...own.changes)
  }
  for (const tell of own.whenSaved) whenSaved(tell)
  return result
}

function save(changes: Change[]): void {
  if (changes.length === 0) return
  if (isUntouched) changes.push(['seededAt', 0, seededAt])
  writing(() => write(database(), changes))
  isUntouched = false
}

/** Whether the running request has changed anything so far. */
export const hasChanged = (): boolean => Boolean(running?.undoings.length)

/** Registers how to undo a change outside the collections if the request fails later. */
export function onFailure(undo: () => void): void {
  running?.undoings.push(undo)
}

/** Delays messages to others until the change is saved; drops them if the request fails. */
export function whenSaved(tell: () => void): void {
  if (running) running.whenSaved.push(tell)
  else tell()
}

/** For side effects such as marking as read. If they fail, the request is answered all the same. */
export function inPassing(work: () => void): void {
  whenSaved(() => {
    try {
      allOrNothing(work)
    } catch (error) {
      // A full disk has been reported.
      if (!(error instanceof NotSaved)) console.error(error)
    }
  })
}

/** The database's files still hold pieces of what was removed, until they are written anew. */
export function eraseTraces(): void {
  inPassing(() => writing(() => database().exec('vacuum; pragma wal_checkpoint(truncate)')))
}

let isSeeding = false

function seedRows<Item extends Row>(time: number, seed: () => Item[]): Map<number, Item> {
  const outer = isSeeding
  isSeeding = true
  try {
    return new Map(asOf(time, seed).map((row) => [row.id, Object.freeze(row)]))
  } finally {
    isSeeding = outer
  }
}

type Index = Map<unknown, Set<number>>

const enter = (index: Index, value: unknown, id: number) => index.set(value, (index.get(value) ?? new Set()).add(id))

/**
 * Rows of one kind. They are never changed in place: `change` puts a new row in the old one's stead and saves it.
 * The seed is code; only what differs from it is stored. A seed that looks into another collection finds that one's seed:
 * people may have changed or deleted its rows since.
 */
export class Collection<Item extends Row> {
  /** A removed row stays as `undefined`, so that undoing restores its position. */
  private rows = new Map<number, Item | undefined>()
  private seeded = new Map<number, Item>()
  /** For each key that was ever searched for, the ids by its value: to look at thousands of rows takes too long. */
  private indexes = new Map<keyof Item, Index>()
  private lastId = LAST_SEED_ID
  private madeFor = ''

  constructor(
    private readonly name: string,
    private readonly seed: () => Item[] = () => [],
    private readonly isDaily = false,
  ) {}

  /** All rows, or those that have the given values. */
  list(match: Partial<Item> = {}): Item[] {
    return this.search(match, Infinity)
  }

  first(match: Partial<Item>): Item | undefined {
    return this.search(match, 1)[0]
  }

  private search(match: Partial<Item>, limit: number): Item[] {
    const rows = this.open()
    const keys = Object.keys(match) as (keyof Item)[]
    const indexed = isSeeding ? [] : keys
    const [fewest] = indexed.map((key) => this.idsWith(key, match[key])).sort((one, other) => one.size - other.size)
    const found: Item[] = []
    // Several are found in the order of all rows.
    for (const id of fewest && fewest.size < 2 ? fewest : rows.keys()) {
      if (fewest && !fewest.has(id)) continue
      const row = rows.get(id)
      if (row && keys.every((key) => row[key] === match[key]) && found.push(row) === limit) break
    }
    return found
  }

  private idsWith(key: keyof Item, value: unknown): ReadonlySet<number> {
    const known = this.indexes.get(key)
    if (known) return known.get(value) ?? new Set()
    const index: Index = new Map()
    for (const row of this.rows.values()) if (row) enter(index, row[key], row.id)
    this.indexes.set(key, index)
    return this.idsWith(key, value)
  }

  private set(id: number, row: Item | undefined): void {
    const old = this.rows.get(id)
    for (const [key, index] of this.indexes) {
      const ids = old && index.get(old[key])
      if (ids?.delete(id) && ids.size === 0) index.delete(old?.[key])
      if (row) enter(index, row[key], id)
    }
    this.rows.set(id, row)
  }

  find(id: number): Item | undefined {
    return this.open().get(id)
  }

  get nextId(): number {
    this.open()
    return this.lastId + 1
  }

  /** The id is given only where several collections share one range. */
  add(item: Omit<Item, 'id'>, id = this.nextId): Item {
    return this.put({ ...item, id } as Item)
  }

  /** Changes the current row, even if `item` is outdated. A function gets it: `({ points }) => ({ points: points + 5 })`. */
  change({ id }: Row, values: Values<Item> | ((item: Item) => Values<Item>)): Item {
    const item = this.find(id)
    if (!item) throw new Error(`${this.name} has no row ${id}`)
    return this.put({ ...item, ...(typeof values === 'function' ? values(item) : values) })
  }

  remove({ id }: Row): void {
    this.keep(id, null)
  }

  private put(item: Item): Item {
    this.keep(item.id, Object.freeze(item))
    return item
  }

  private keep(id: number, item: Item | null): void {
    if (!running) {
      allOrNothing(() => this.keep(id, item))
      return
    }
    // The first change, also to a daily collection, fixes the seeds' time.
    seedTime()
    const [row, lastId] = [this.open().get(id), this.lastId]
    onFailure(() => {
      this.set(id, row)
      this.lastId = lastId
    })
    this.set(id, item ?? undefined)
    this.lastId = Math.max(lastId, id)
    running.changes.push([this.name, id, item])
  }

  private open(): ReadonlyMap<number, Item | undefined> {
    const time = this.isDaily ? clock() : seedTime()
    const wanted = `${opening} ${dayOf(time)}`
    if (this.madeFor !== wanted) this.load(time)
    // Set only now, so that a seed that throws is tried again.
    this.madeFor = wanted
    return isSeeding ? this.seeded : this.rows
  }

  private load(time: number): void {
    this.indexes.clear()
    this.seeded = seedRows(time, this.seed)
    this.rows = new Map(this.seeded)
    this.lastId = LAST_SEED_ID
    for (const [id, row] of read<Item>(database(), this.name)) {
      this.rows.set(id, row ? Object.freeze(row) : undefined)
      this.lastId = Math.max(this.lastId, id)
    }
  }
}

/** A row with a `user_id` needs `ofAccount` or `outlivesAccount` instead, which say what becomes of it. */
interface Unowned extends Row {
  readonly user_id?: never
}

export function collection<Item extends Unowned>(name: string, seed?: () => Item[]): Collection<Item> {
  return new Collection(name, seed)
}

/** For what is on offer: its seed is made anew every day, so that there is always something that runs. */
export function dailyCollection<Item extends Unowned>(name: string, seed: () => Item[]): Collection<Item> {
  return new Collection(name, seed, true)
}
