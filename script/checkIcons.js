// To the compiler every name below "~icons/" is a component, so a misspelt one would only show in the build.
import { readdirSync, readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { join } from 'node:path'

const require = createRequire(import.meta.url)

/**
 * @param {string} set
 * @param {string} name
 */
function exists(set, name) {
  try {
    const { icons, aliases = {} } = require(`@iconify-json/${set}/icons.json`)
    return name in icons || name in aliases
  } catch {
    return false
  }
}

for (const file of readdirSync('src', { recursive: true, encoding: 'utf8' })) {
  if (!/\.(ts|vue)$/.test(file)) continue
  const path = join('src', file)
  for (const [, set = '', name = ''] of readFileSync(path, 'utf8').matchAll(/'~icons\/([\w-]+)\/([\w-]+)/g)) {
    if (exists(set, name)) continue
    console.error(`${path}: there is no icon ${set}/${name}`)
    process.exitCode = 1
  }
}
