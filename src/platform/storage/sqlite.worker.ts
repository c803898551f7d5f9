import sqlite3InitModule, { type Database } from '@sqlite.org/sqlite-wasm'
import type { Outcome, Statement } from './statement'

/**
 * Only one tab at a time can hold the files of this store. So tabs take turns: each statement takes the files, opens the
 * database, and lets go of everything again.
 */
const inTurn = <T>(run: () => Promise<T>) => navigator.locks.request('sqlite', run) as Promise<T>

// Its only warning is about another store, which we don't use.
Object.assign(globalThis, { sqlite3ApiConfig: { warn() {} } })

const store = inTurn(async () => {
  const sqlite = await sqlite3InitModule()
  const files = await sqlite.installOpfsSAHPoolVfs({})
  return files.pauseVfs()
})
store.catch(reportError)

function execute(statement: Statement): Promise<Outcome> {
  return inTurn(async () => {
    const files = await (await store).unpauseVfs()
    let database: Database | undefined
    try {
      database = new files.OpfsSAHPoolDb(`/${statement.file}`)
      return run(database, statement)
    } finally {
      database?.close()
      files.pauseVfs()
    }
  })
}

function run(database: Database, { schema, sql, parameters }: Statement): Outcome {
  const missing = schema.slice(Number(database.selectValue('PRAGMA user_version')))
  const update = [...missing, `PRAGMA user_version = ${schema.length}`].join(';')
  if (missing.length > 0) database.transaction(() => database.exec(update))
  const rows = database.exec({ sql, bind: parameters, rowMode: 'object', returnValue: 'resultRows' })
  return { rows, insertedId: Number(database.selectValue('SELECT last_insert_rowid()')) }
}

addEventListener('message', async ({ data }: MessageEvent<{ id: number; statement: Statement }>) => {
  try {
    postMessage({ id: data.id, outcome: await execute(data.statement) })
  } catch (error) {
    postMessage({ id: data.id, failure: String(error) })
  }
})
