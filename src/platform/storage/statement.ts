// What goes to the database's worker, and what comes back.

export type Value = string | number | null

export interface Statement {
  file: string
  schema: readonly string[]
  sql: string
  parameters: Value[]
}

export interface Outcome {
  rows: object[]
  /** The id of the row that was inserted last. */
  insertedId: number
}
