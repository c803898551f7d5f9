export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/**
 * Whether all of a value can be stored as JSON. Functions can't, nor the addresses of chosen files, which end with the page.
 * Objects of a class can if they have `toJSON`, as dates do.
 */
export function isPlain(value: unknown): boolean {
  if (typeof value === 'string') return !value.startsWith('blob:')
  if (typeof value !== 'object' || value === null || 'toJSON' in value) return typeof value !== 'function'
  const kind = Object.getPrototypeOf(value)
  return (kind === Object.prototype || kind === Array.prototype) && Object.values(value).every(isPlain)
}

/** The keys of a table, with their type. Only for tables that are written out in the code: others may have further keys. */
export const keysOf = <Key extends string>(table: Record<Key, unknown>) => Object.keys(table) as Key[]

/** The members of an enum, whose object holds their names as well. */
export const numbersIn = <Member extends number>(kinds: Record<string, string | Member>): Member[] =>
  Object.values(kinds).filter((member) => typeof member === 'number')

/** Where a row can have its id: listed hotels have a `dida_id`, ranked products an `object_id`, promoted ones an `ass_id`. */
const IDS = ['id', 'dida_id', 'object_id', 'ass_id']

/**
 * Tells the rows of a list apart, also where tours and notes are mixed, which may have the same ids. A recommendation has its
 * tour or note in `object_info`. Returns nothing for a row without an id.
 */
export function identityOf(row: unknown): string | undefined {
  if (!isRecord(row)) return undefined
  const name = IDS.find((name) => row[name] !== undefined && row[name] !== null)
  if (name) return `${row.type ?? row.ass_type}_${row[name]}`
  return isRecord(row.object_info) ? identityOf({ ...row.object_info, type: row.type }) : undefined
}

/** Whether two answers of the back end say the same. */
export const isEqual = (one: unknown, other: unknown): boolean => JSON.stringify(one) === JSON.stringify(other)

/**
 * Gives a list its new rows, but keeps the old objects of those that were there, with their new values: what holds on to a
 * row, such as a request about it, goes on seeing the one that is shown.
 */
export function keepRows<Row>(old: readonly Row[], rows: readonly Row[]): Row[] {
  const [before, now] = [byIdentity(old), byIdentity(rows)]
  return rows.map((row) => {
    const identity = identityOf(row)
    const shown = identity && now.get(identity) && before.get(identity)
    if (!shown) return row
    before.delete(identity)
    updateRow(shown as object, row as object)
    return shown
  })
}

/** Finds rows by their identity. If different rows share one, it finds none: somebody with two documents is listed twice. */
function byIdentity<Row>(rows: readonly Row[]): Map<string, Row | undefined> {
  const found = new Map<string, Row | undefined>()
  for (const row of rows) {
    const identity = identityOf(row)
    if (identity === undefined) continue
    if (!found.has(identity)) found.set(identity, row)
    else if (!isEqual(found.get(identity), row)) found.set(identity, undefined)
  }
  return found
}

/** Calls `keepRows` for all lists in a record that was read again, or for the data itself if it is a list. */
export function keepRowsIn<Data>(old: unknown, data: Data): Data {
  if (Array.isArray(old) && Array.isArray(data)) return keepRows(old, data) as Data
  if (isRecord(old) && isRecord(data)) {
    for (const [key, value] of Object.entries(data)) {
      if (typeof value === 'object') Object.assign(data, { [key]: keepRowsIn(old[key], value) })
    }
  }
  return data
}

function updateRow(shown: object, row: object): void {
  if (isEqual(shown, row)) return
  for (const key of Object.keys(shown)) if (!(key in row)) Reflect.deleteProperty(shown, key)
  Object.assign(shown, row)
}
