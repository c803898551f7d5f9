import { resolve } from 'node:path'
import { clearStudio, findStudio } from './studio/findStudio.js'
import { HELP, readOptions } from './studio/readOptions.js'

try {
  const order = readOptions(process.argv.slice(2))
  if (order.help || !order.route) {
    console.log(HELP)
  } else {
    if (order.fresh) await clearStudio()
    const studio = await findStudio()
    const body = JSON.stringify({ ...order, save: resolve(order.save) })
    const answer = await fetch(studio, { method: 'POST', body })
    console.log(await answer.text())
    if (!answer.ok) process.exitCode = 1
  }
} catch (error) {
  console.error(error instanceof Error ? error.message : error)
  process.exitCode = 1
}
