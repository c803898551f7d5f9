import { build, preview, runnerImport } from 'vite'

const inNetwork = process.argv.includes('--host')

// A second start ends here, before it replaces the files that the first one serves.
const { module: data } = await runnerImport('/backend/base/database.ts')
data.holdData()

console.log('沐程 is being built …')
await build({ logLevel: 'warn' })
const server = await preview({ preview: { host: inNetwork } })

const [here = ''] = server.resolvedUrls?.local ?? []
const [elsewhere = 'npm start -- --host'] = server.resolvedUrls?.network ?? []
console.log(`
  沐程 is ready          ${here}
  SMS codes, orders      ${here}operator
  On a phone nearby      ${elsewhere}
`)
