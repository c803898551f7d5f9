import { readdirSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { build } from 'vite'

const run = process.env.JOURNEYS ?? ''

export const builtApp = join(run, 'app')

/** Builds what the journeys go through, and leaves nothing of it behind. */
export default async function buildApp() {
  process.env.NODE_ENV = 'production'
  await build({ logLevel: 'warn', build: { outDir: builtApp, emptyOutDir: true, reportCompressedSize: false } })
  return () => {
    rmSync(builtApp, { recursive: true })
    if (readdirSync(run).length === 0) rmSync(run, { recursive: true })
  }
}
