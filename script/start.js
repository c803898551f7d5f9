/*
 * Takes hold of the database, builds the app, serves the result with Vite's preview server and
 * prints where to open it.
 */
import { preview, runnerImport } from 'vite'
import { buildInto } from './buildInto.js'

const inNetwork = process.argv.includes('--host')
const outDir = process.env.APP_DIR ?? 'dist'

// A second start ends here, before it replaces the files that the first one serves.
const { module: data } = await runnerImport('/backend/base/database.ts')
data.holdData()

console.log('沐程 is being built …')
await buildInto(outDir, '.')
const server = await preview({ build: { outDir }, preview: { host: inNetwork } })

const [here = ''] = server.resolvedUrls?.local ?? []
/**
 * Without --host Vite lists no network address, so this is undefined and the text shows the
 * command to use instead.
 */
const [elsewhere] = server.resolvedUrls?.network ?? []
const staff = `operator?key=${process.env.OPERATOR_KEY}`
console.log(`
  沐程 is ready          ${here}
  SMS codes, orders      ${here}${staff}
  On a phone nearby      ${elsewhere ?? 'npm start -- --host'}`)
if (elsewhere) console.log(`  SMS codes there        ${elsewhere}${staff}`)
console.log()
