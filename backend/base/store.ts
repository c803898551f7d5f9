import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { asOf } from './time.ts'

export interface Row {
  readonly id: number
}

type Values<Item> = Partial<Omit<Item, 'id'>>

/** Rows that a seed brings have ids up to this one, added rows have higher ones. */
const LAST_SEED_ID = 100_000

export const isSeeded = ({ id }: Row) => id <= LAST_SEED_ID

/** What a collection holds beyond its seed, by id: the rows that were added or changed, `null` for a removed one. */
type Changes = Record<string, Row | null>

let changes: Record<string, Changes> | undefined
/** The time that the seeds tell their past from. */
let seededAt = 0
let saving: NodeJS.Immediate | undefined
/** Goes up when the store is closed: what collections hold in memory is out of date then. */
let opening = 0

let folder: string | undefined

export function dataFolder(): string {
  if (!folder) {
    folder = resolve(process.env.DATA_DIR ?? '.data')
    mkdirSync(folder, { recursive: true })
  }
  return folder
}

const storeFile = () => join(dataFolder(), 'store.json')

function openStore(): Record<string, Changes> {
  if (changes) return changes
  const file = storeFile()
  changes = {}
  if (!existsSync(file)) return changes
  try {
    const { seededAt: stored = Date.now(), ...collections } = JSON.parse(readFileSync(file, 'utf8'))
    seededAt = stored
    Object.assign(changes, collections)
  } catch {
    renameSync(file, `${file}.${Date.now()}.unreadable`)
    console.warn(`${file} 读不出来，已改名保留，从初始数据重新开始`)
  }
  return changes
}

const dayOf = (time: number) => new Date(time).toDateString()

/**
 * The seeded past ends today, until somebody changes something. From then on it stands still, like all that has happened:
 * a letter stays before its answer, and a day that was signed for stays that day.
 */
function seedTime(): number {
  const isUntouched = Object.keys(openStore()).length === 0
  if (isUntouched && dayOf(seededAt) !== dayOf(Date.now())) seededAt = Date.now()
  return seededAt
}

function save(): void {
  clearImmediate(saving)
  saving = undefined
  const file = storeFile()
  writeFileSync(`${file}.new`, JSON.stringify({ seededAt, ...changes }))
  renameSync(`${file}.new`, file)
}

/** Writes what is still waiting; the next look into a collection reads the file again. */
export function closeStore(): void {
  if (saving) save()
  changes = undefined
  seededAt = 0
  opening++
}

interface Work {
  /** They take back what it has changed so far; the last change stands first. */
  readonly undoings: (() => void)[]
  readonly whenSaved: (() => void)[]
}

let running: Work | undefined

/**
 * Work that throws leaves everything as it was. What has succeeded is in the file before anybody is told of it. It never
 * waits, so no other request sees it half done.
 */
export function allOrNothing<Result>(work: () => Result): Result {
  const own: Work = { undoings: [], whenSaved: [] }
  const outer = running
  running = own
  let result: Result
  try {
    result = work()
    if (result instanceof Promise) throw new Error('Work on the store must not wait')
    if (saving && !outer) save()
  } catch (error) {
    for (const undo of own.undoings) undo()
    throw error
  } finally {
    running = outer
  }
  outer?.undoings.unshift(...own.undoings)
  for (const tell of own.whenSaved) whenSaved(tell)
  return result
}

/** For what is kept outside the collections: says how to take a change back when the request fails after all. */
export function onFailure(undo: () => void): void {
  running?.undoings.unshift(undo)
}

/** For what others are told meanwhile: they hear it once it will last, and nothing of what fails. */
export function whenSaved(tell: () => void): void {
  if (running) running.whenSaved.push(tell)
  else tell()
}

/**
 * Rows of one kind. They are never changed in place: `change` puts a new row in the old one's stead and saves it.
 * The seed is code; only what differs from it is stored.
 */
export class Collection<Item extends Row> {
  private rows = new Map<number, Item>()
  private madeFor = ''

  constructor(
    private readonly name: string,
    private readonly seed: () => Item[],
    private readonly isDaily: boolean,
  ) {}

  /** All rows, or those that have the given values. */
  list(match: Partial<Item> = {}): Item[] {
    const wanted = Object.entries(match)
    return [...this.open().values()].filter((row) => wanted.every(([key, value]) => row[key as keyof Item] === value))
  }

  first(match: Partial<Item>): Item | undefined {
    return this.list(match)[0]
  }

  find(id: number): Item | undefined {
    return this.open().get(id)
  }

  get nextId(): number {
    return Math.max(LAST_SEED_ID, ...Object.keys(openStore()[this.name] ?? {}).map(Number)) + 1
  }

  /** The id is given only where several collections share one range. */
  add(item: Omit<Item, 'id'>, id = this.nextId): Item {
    return this.put({ ...item, id } as Item)
  }

  /** Starts from the row as it is now, however old `item` is. So does a function: `({ points }) => ({ points: points + 5 })`. */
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
    // Daily or not, the first change is what stops the seeds' time.
    seedTime()
    const all = openStore()
    const [rows, stored = {}] = [this.open(), all[this.name]]
    onFailure(() => {
      this.rows = rows
      all[this.name] = stored
    })
    this.rows = new Map(rows)
    if (item) this.rows.set(id, item)
    else this.rows.delete(id)
    all[this.name] = { ...stored, [id]: item }
    saving ??= setImmediate(save)
  }

  private open(): Map<number, Item> {
    const time = this.isDaily ? Date.now() : seedTime()
    const wanted = `${opening} ${dayOf(time)}`
    if (this.madeFor === wanted) return this.rows
    this.rows = new Map(asOf(time, this.seed).map((row) => [row.id, Object.freeze(row)]))
    // Only now: a seed that has thrown is tried again, or its collection would pass for empty all day.
    this.madeFor = wanted
    for (const [id, row] of Object.entries(openStore()[this.name] ?? {})) {
      if (row) this.rows.set(Number(id), Object.freeze(row as Item))
      else this.rows.delete(Number(id))
    }
    return this.rows
  }
}

export function collection<Item extends Row>(name: string, seed: () => Item[] = () => []): Collection<Item> {
  return new Collection(name, seed, false)
}

/** For what is on offer: its seed is made anew every day, so that there is always something that runs. */
export function dailyCollection<Item extends Row>(name: string, seed: () => Item[]): Collection<Item> {
  return new Collection(name, seed, true)
}
