import { build, preview } from 'vite'

const inNetwork = process.argv.includes('--host')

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
