export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** Of a table that is written out in the code, and so has no other keys than its type names. */
export const keysOf = <Key extends string>(table: Record<Key, unknown>) => Object.keys(table) as Key[]

/** The members of an enum, whose object holds their names as well. */
export const numbersIn = <Member extends number>(kinds: Record<string, string | Member>): Member[] =>
  Object.values(kinds).filter((member) => typeof member === 'number')

/** Tells the rows of a list apart, also where kinds that count their ids by themselves are mixed. Nothing without an id. */
export function identityOf(row: unknown): string | undefined {
  return isRecord(row) && row.id !== undefined && row.id !== null ? `${row.type}_${row.id}` : undefined
}
