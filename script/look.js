/*
 * Hands the parsed options to the studio over HTTP, then prints its report, or its error with exit
 * code 1.
 */
import { resolve } from 'node:path'
import { clearStudio, findStudio } from './studio/findStudio.js'
import { HELP, readOptions } from './studio/readOptions.js'

try {
  const options = readOptions(process.argv.slice(2))
  if (options.help || !options.route) {
    console.log(HELP)
  } else {
    if (options.fresh) await clearStudio()
    const studio = await findStudio()
    // The studio has a working directory of its own, so the path is made absolute here.
    const body = JSON.stringify({ ...options, save: resolve(options.save) })
    const answer = await fetch(studio, { method: 'POST', body })
    console.log(await answer.text())
    if (!answer.ok) process.exitCode = 1
  }
} catch (error) {
  console.error(error instanceof Error ? error.message : error)
  process.exitCode = 1
}
