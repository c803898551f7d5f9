import { type Change, openDatabase, read, write } from './database.ts'
import { dataFolder, NotSaved, writeOrRefuse } from './dataFolder.ts'
import { asOf } from './time.ts'

export interface Row {
  readonly id: number
}

type Values<Item> = Partial<Omit<Item, 'id'>>

/** The rows that a collection begins with (its seed) have ids up to this one, added rows have higher ones. */
const LAST_SEED_ID = 100_000

export const isSeeded = ({ id }: Row) => id <= LAST_SEED_ID

const database = () => openDatabase(dataFolder())

interface Transaction {
  readonly startedAt: number
  /** Saved together at the end. */
  readonly changes: Change[]
  /** Undo the changes in memory; run in reverse order. */
  readonly onRollback: (() => void)[]
  /** Run once the changes are saved. */
  readonly afterCommit: (() => void)[]
}

let running: Transaction | undefined

/**
 * The current time, which stands still during a transaction. If a new day began there, the collections would be loaded again
 * from the database, which doesn't have the transaction's changes yet.
 */
const clock = () => running?.startedAt ?? Date.now()

/**
 * Rolls back work that throws, and saves finished work before anybody is told of it. The work is synchronous, so no other
 * request sees it half done. A transaction within another one is saved together with it.
 */
export function transaction<Result>(work: () => Result): Result {
  const outer = running
  const own: Transaction = { startedAt: clock(), changes: [], onRollback: [], afterCommit: [] }
  running = own
  let result: Result
  try {
    result = work()
    if (result instanceof Promise) throw new Error('Work on the store must not wait')
    if (!outer) save(own.changes)
  } catch (error) {
    for (const undo of own.onRollback.reverse()) undo()
    throw error
  } finally {
    running = outer
  }

  if (outer) {
    outer.changes.push(...own.changes)
    outer.onRollback.push(...own.onRollback)
    outer.afterCommit.push(...own.afterCommit)
  } else {
    for (const callback of own.afterCommit) callback()
  }
  return result
}

/** Undoes a change outside the collections if the running transaction fails later. */
export function onRollback(undo: () => void): void {
  running?.onRollback.push(undo)
}

/** For messages to others. They wait until the running transaction is saved, and are dropped if it fails. */
export function afterCommit(callback: () => void): void {
  if (running) running.afterCommit.push(callback)
  else callback()
}

/** For side effects such as marking as read. If they fail, the request is answered all the same. */
export function inPassing(work: () => void): void {
  afterCommit(() => {
    try {
      transaction(work)
    } catch (error) {
      // `writeOrRefuse` logs an error itself before it throws `NotSaved`.
      if (!(error instanceof NotSaved)) console.error(error)
    }
  })
}

/** Writes the database's files anew, which still hold pieces of removed rows. For people who delete their account. */
export function eraseTraces(): void {
  inPassing(() => writeOrRefuse(() => database().exec('vacuum; pragma wal_checkpoint(truncate)')))
}

/** The time that seeded dates are relative to, or 0 before it is known. */
let seededAt = 0
/** Whether nothing has been changed since the database was created. */
let isUntouched = true

const dayOf = (time: number) => new Date(time).toDateString()

/**
 * Seeded dates move along with today until the first change. From then on they are fixed, so that a seeded letter stays
 * older than its answer.
 */
function seedTime(): number {
  if (!seededAt) {
    const [storedTime] = read<number>(database(), 'seededAt').map(([, time]) => time)
    isUntouched = storedTime === undefined
    seededAt = storedTime ?? 0
  }
  if (isUntouched && dayOf(seededAt) !== dayOf(clock())) seededAt = clock()
  return seededAt
}

function save(changes: Change[]): void {
  if (changes.length === 0) return
  // The first change fixes the time of the seeds, which is stored like a row.
  const time = seedTime()
  if (isUntouched) changes.push(['seededAt', 0, time])
  writeOrRefuse(() => write(database(), changes))
  isUntouched = false
}

let timesClosed = 0

/** Lets tests restart the back end: all collections are loaded again from the database. */
export function closeStore(): void {
  seededAt = 0
  timesClosed++
}

/**
 * Whether a seed is being made. If it looks into another collection, it sees the rows there as they were seeded: it must come
 * out the same at each start, whatever people have changed or deleted since.
 */
let isSeeding = false

function seedRows<Item extends Row>(time: number, seed: () => Item[]): Map<number, Item> {
  // Another seed may be waiting for this one, because it looks into this collection.
  const wasSeeding = isSeeding
  isSeeding = true
  try {
    return new Map(asOf(time, seed).map((row) => [row.id, Object.freeze(row)]))
  } finally {
    isSeeding = wasSeeding
  }
}

/** The ids of all rows that have a value, by this value. */
type Index = Map<unknown, Set<number>>

const addToIndex = (index: Index, value: unknown, id: number) =>
  index.set(value, (index.get(value) ?? new Set()).add(id))

/**
 * Rows of one kind. They are never changed in place: `change` puts a new row in the old one's stead and saves it.
 * The seed is code; only what differs from it is stored.
 */
export class Collection<Item extends Row> {
  private seeded = new Map<number, Item>()
  /** The seed with all changes. A removed row stays as `undefined`, so that undoing restores its position. */
  private rows = new Map<number, Item | undefined>()
  /** An index of `rows` for each key that was ever searched for: to look at thousands of rows takes too long. */
  private indexes = new Map<keyof Item, Index>()
  private lastId = LAST_SEED_ID
  private loadedFor = ''

  constructor(
    private readonly name: string,
    private readonly seed: () => Item[] = () => [],
    /** Whether the seed is made anew every day, also after the first change. */
    private readonly isDaily = false,
  ) {}

  /** All rows, or those that have the given values. */
  list(match: Partial<Item> = {}): Item[] {
    return this.search(match, Infinity)
  }

  first(match: Partial<Item>): Item | undefined {
    return this.search(match, 1)[0]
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
    this.replace(id, null)
  }

  private put(item: Item): Item {
    this.replace(item.id, Object.freeze(item))
    return item
  }

  /** Adds, changes or removes (`null`) a row within the running transaction, or in one of its own. */
  private replace(id: number, item: Item | null): void {
    if (!running) {
      transaction(() => this.replace(id, item))
      return
    }
    const old = this.open().get(id)
    const { lastId } = this
    onRollback(() => {
      this.replaceInMemory(id, old)
      this.lastId = lastId
    })
    this.replaceInMemory(id, item ?? undefined)
    this.lastId = Math.max(lastId, id)
    running.changes.push([this.name, id, item])
  }

  private replaceInMemory(id: number, item: Item | undefined): void {
    const old = this.rows.get(id)
    for (const [key, index] of this.indexes) {
      const ids = old && index.get(old[key])
      if (ids?.delete(id) && ids.size === 0) index.delete(old?.[key])
      if (item) addToIndex(index, item[key], id)
    }
    this.rows.set(id, item)
  }

  private search(match: Partial<Item>, limit: number): Item[] {
    const rows = this.open()
    const keys = Object.keys(match) as (keyof Item)[]
    // While a seed is being made, `rows` are the seeded ones, which have no indexes.
    const idsByKey = isSeeding ? [] : keys.map((key) => this.idsWith(key, match[key]))
    const [fewest] = idsByKey.sort((one, other) => one.size - other.size)
    // An index has its ids in the order of the latest changes. If there are several, `rows` tells their right order.
    const ids = fewest && fewest.size < 2 ? fewest : rows.keys()
    const found: Item[] = []
    for (const id of ids) {
      if (fewest && !fewest.has(id)) continue
      const row = rows.get(id)
      if (row && keys.every((key) => row[key] === match[key]) && found.push(row) === limit) break
    }
    return found
  }

  private idsWith(key: keyof Item, value: unknown): ReadonlySet<number> {
    let index = this.indexes.get(key)
    if (!index) {
      index = new Map()
      for (const row of this.rows.values()) if (row) addToIndex(index, row[key], row.id)
      this.indexes.set(key, index)
    }
    return index.get(value) ?? new Set()
  }

  /** The rows to look into. They are loaded at the first use, after `closeStore`, and when a new day brings another seed. */
  private open(): ReadonlyMap<number, Item | undefined> {
    const time = this.isDaily ? clock() : seedTime()
    const wanted = `${timesClosed} ${dayOf(time)}`
    if (this.loadedFor !== wanted) {
      this.load(time)
      this.loadedFor = wanted
    }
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
