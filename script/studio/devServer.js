import { createServer } from 'vite'

/** @typedef {{ address: string, repackings: () => number }} DevServer */

/**
 * A development server that never reloads a page because somebody saved a file: a picture of it may be under way.
 * @param {string} cacheDir
 * @returns {Promise<DevServer>}
 */
export async function startServer(cacheDir) {
  const vite = await createServer({ cacheDir, envDir: false, server: { host: '127.0.0.1', port: 0, hmr: false } })

  // Where a page is the first to need some library, Vite packs them all anew and wants every page to load again.
  let repackings = 0
  const { hot } = vite.environments.client
  const send = hot.send.bind(hot)
  hot.send = (/** @type {any[]} */ ...message) => {
    if (message[0]?.type === 'full-reload') repackings++
    send(.../** @type {[any]} */ (message))
  }

  await vite.listen()
  return { address: vite.resolvedUrls?.local[0] ?? '', repackings: () => repackings }
}
