import type { Outcome, Value } from './statement'

type Reply = { id: number; outcome: Outcome } | { id: number; failure: string }

interface Waiting {
  resolve(outcome: Outcome): void
  reject(error: Error): void
}

let worker: Worker | undefined
let lastId = 0
const waiting = new Map<number, Waiting>()

/** A database file on the phone. Its statements run one after another, in a worker. */
export class SqliteDatabase {
  private constructor(
    private readonly file: string,
    private readonly schema: readonly string[],
  ) {}

  /**
   * Opens the file, or creates it. `schema` has a statement for each version of its tables: a file of an older version runs
   * those that came later. Fails where the browser has no room or no storage.
   */
  static async open(file: string, schema: readonly string[]): Promise<SqliteDatabase> {
    const database = new SqliteDatabase(file, schema)
    await database.select('SELECT 1')
    return database
  }

  async select<Row extends object>(sql: string, parameters: Value[] = []): Promise<Row[]> {
    const { rows } = await this.execute(sql, parameters)
    return rows as Row[]
  }

  /** Returns the id of the row that was inserted, if any. */
  async run(sql: string, parameters: Value[] = []): Promise<number> {
    const { insertedId } = await this.execute(sql, parameters)
    return insertedId
  }

  private execute(sql: string, parameters: Value[]): Promise<Outcome> {
    worker ??= startWorker()
    const id = ++lastId
    const outcome = new Promise<Outcome>((resolve, reject) => waiting.set(id, { resolve, reject }))
    worker.postMessage({ id, statement: { file: this.file, schema: this.schema, sql, parameters } })
    return outcome
  }
}

function startWorker(): Worker {
  const started = new Worker(new URL('./sqlite.worker.ts', import.meta.url), { type: 'module' })
  started.addEventListener('message', ({ data }: MessageEvent<Reply>) => {
    const caller = waiting.get(data.id)
    waiting.delete(data.id)
    if ('outcome' in data) caller?.resolve(data.outcome)
    else caller?.reject(new Error(data.failure))
  })
  // The worker or its files didn't load: the next statement tries again.
  started.addEventListener('error', (event) => {
    // The callers get the error; without this the browser would report it as uncaught, too.
    event.preventDefault()
    started.terminate()
    worker = undefined
    for (const { reject } of waiting.values()) reject(new Error(`The database did not start: ${event.message}`))
    waiting.clear()
  })
  return started
}
