import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { join, resolve } from 'node:path'

export interface Row {
  readonly id: number
}

/** Rows that a seed brings have ids up to this one, added rows have higher ones. */
const LAST_SEED_ID = 100_000

/** What a collection holds beyond its seed, by id: the rows that were added or changed, `null` for a removed one. */
type Changes = Record<string, Row | null>

let changes: Record<string, Changes> | undefined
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
    changes = JSON.parse(readFileSync(file, 'utf8')) as Record<string, Changes>
  } catch {
    renameSync(file, `${file}.${Date.now()}.unreadable`)
    console.warn(`${file} 读不出来，已改名保留，从初始数据重新开始`)
  }
  return changes
}

function save(): void {
  clearImmediate(saving)
  saving = undefined
  const file = storeFile()
  writeFileSync(`${file}.new`, JSON.stringify(changes))
  renameSync(`${file}.new`, file)
}

/** Writes what is still waiting; the next look into a collection reads the file again. */
export function closeStore(): void {
  if (saving) save()
  changes = undefined
  opening++
}

/**
 * Rows of one kind. They are never changed in place: `change` puts a new row in the old one's stead and saves it.
 * The seed is code, made anew every day, so that its dates stay near today; only what differs from it is stored.
 */
export class Collection<Item extends Row> {
  private rows = new Map<number, Item>()
  private madeFor = ''

  constructor(
    private readonly name: string,
    private readonly seed: () => Item[],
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

  add(item: Omit<Item, 'id'>): Item {
    const used = Object.keys(openStore()[this.name] ?? {}).map(Number)
    return this.put({ ...item, id: Math.max(LAST_SEED_ID, ...used) + 1 } as Item)
  }

  change(item: Item, values: Partial<Omit<Item, 'id'>>): Item {
    return this.put({ ...item, ...values })
  }

  remove(item: Item): void {
    this.open().delete(item.id)
    this.keep(item.id, null)
  }

  private put(item: Item): Item {
    this.open().set(item.id, Object.freeze(item))
    this.keep(item.id, item)
    return item
  }

  private keep(id: number, item: Item | null): void {
    const all = openStore()
    all[this.name] = { ...all[this.name], [id]: item }
    saving ??= setImmediate(save)
  }

  private open(): Map<number, Item> {
    const now = `${opening} ${new Date().toDateString()}`
    if (this.madeFor === now) return this.rows
    this.madeFor = now
    this.rows = new Map(this.seed().map((row) => [row.id, Object.freeze(row)]))
    for (const [id, row] of Object.entries(openStore()[this.name] ?? {})) {
      if (row) this.rows.set(Number(id), Object.freeze(row as Item))
      else this.rows.delete(Number(id))
    }
    return this.rows
  }
}

export function collection<Item extends Row>(name: string, seed: () => Item[] = () => []): Collection<Item> {
  return new Collection(name, seed)
}
