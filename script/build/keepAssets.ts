import { existsSync } from 'node:fs'
import { resolve } from 'node:path'
import type { Plugin } from 'vite'

/** A built file has the hash of its content in its name, so a browser never has to ask for it again. */
export function keepAssets(): Plugin {
  return {
    name: 'keep-assets',
    configurePreviewServer({ middlewares, config: { root, build } }) {
      middlewares.use(`/${build.assetsDir}`, (request, response, next) => {
        const isBuilt = existsSync(resolve(root, build.outDir, build.assetsDir, `.${request.url}`))
        if (isBuilt) response.setHeader('Cache-Control', 'max-age=31536000, immutable')
        next()
      })
    },
  }
}
