import { statSync } from 'node:fs'
import { resolve } from 'node:path'
import type { Plugin } from 'vite'

/**
 * A built file has the hash of its content in its name, so a browser never has to ask for it again. Those of earlier
 * builds are gone: nobody should get the start page in their place.
 */
export function keepAssets(): Plugin {
  return {
    name: 'keep-assets',
    configurePreviewServer({ middlewares, config: { root, build } }) {
      middlewares.use(`/${build.assetsDir}`, (request, response, next) => {
        const [path = ''] = request.url?.split('?') ?? []
        const file = resolve(root, build.outDir, build.assetsDir, `.${path}`)
        if (!statSync(file, { throwIfNoEntry: false })?.isFile()) return void response.writeHead(404).end()
        response.setHeader('Cache-Control', 'max-age=31536000, immutable')
        next()
      })
    },
  }
}
