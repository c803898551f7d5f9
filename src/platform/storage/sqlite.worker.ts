import sqlite3InitModule, { type Database } from '@sqlite.org/sqlite-wasm'
import type { Outcome, Statement } from './statement'

/**
 * A statement that has waited this long for its turn fails. Phones stop tabs that nobody looks at, and one of them may hold the
 * files just then.
 */
const LONGEST_WAIT_MS = 10_000

/**
 * Only one tab at a time can hold the files of this store. So tabs take turns: each statement takes the files, opens the
 * database, and lets go of everything again.
 */
const inTurn = <T>(run: () => Promise<T>, options: LockOptions = {}) =>
  navigator.locks.request('sqlite', options, run) as Promise<T>

// The library's only warning is about another kind of store, which we don't use.
Object.assign(globalThis, { sqlite3ApiConfig: { warn() {} } })

// If the library can't open its files just once, it deletes their folder with all that people have stored. Only that deletion
// is `recursive`, and it is ignored here.
const { removeEntry } = FileSystemDirectoryHandle.prototype
FileSystemDirectoryHandle.prototype.removeEntry = async function (name, options) {
  if (!options?.recursive) await removeEntry.call(this, name)
}

const code = sqlite3InitModule()
let openings = 0

async function openStore() {
  const name = `store-${++openings}`
  const files = await (await code).installOpfsSAHPoolVfs({ name, directory: '.opfs-sahpool' })
  return files.pauseVfs()
}

let store = inTurn(openStore)
store.catch(reportError)

async function takeFiles() {
  const files = await store
  return files.unpauseVfs().catch(async () => {
    // While the app was in the background, an iPhone may have closed the database's files. They have to be opened anew.
    const reopened = await openStore()
    store = Promise.resolve(reopened)
    return reopened.unpauseVfs()
  })
}

async function execute(statement: Statement): Promise<Outcome> {
  // On a slow connection the library takes long to load. That mustn't count as waiting for a turn.
  await code
  const work = async () => {
    const files = await takeFiles()
    let database: Database | undefined
    try {
      database = new files.OpfsSAHPoolDb(`/${statement.file}`)
      return run(database, statement)
    } finally {
      database?.close()
      files.pauseVfs()
    }
  }
  return inTurn(work, { signal: AbortSignal.timeout(LONGEST_WAIT_MS) })
}

function run(database: Database, { schema, sql, parameters }: Statement): Outcome {
  const missing = schema.slice(Number(database.selectValue('PRAGMA user_version')))
  const update = [...missing, `PRAGMA user_version = ${schema.length}`].join(';')
  if (missing.length > 0) database.transaction(() => database.exec(update))
  const rows = database.exec({ sql, bind: parameters, rowMode: 'object', returnValue: 'resultRows' })
  // Ids that are too long for a number are texts everywhere in the app.
  for (const row of rows) for (const key in row) if (typeof row[key] === 'bigint') row[key] = String(row[key])
  return { rows, insertedId: Number(database.selectValue('SELECT last_insert_rowid()')) }
}

addEventListener('message', async ({ data }: MessageEvent<{ id: number; statement: Statement }>) => {
  try {
    postMessage({ id: data.id, outcome: await execute(data.statement) })
  } catch (error) {
    postMessage({ id: data.id, failure: String(error) })
  }
})
