import { buildInto } from './buildInto.js'

await buildInto('dist', '.')
console.log('沐程 is in dist/, ready for any web server')
