import { build } from 'vite'

/**
 * Builds the app as it ships, beside whatever else is built or served from this checkout.
 * @param {string} folder
 * @param {string | false} envDir Where its `.env.local` lies. Tests and measures take none: they bring their own back end.
 */
export async function buildInto(folder, envDir = false) {
  // Many containers and all test runners set another one, and so does Vite when it imports a file: the app would be built
  // for development.
  process.env.NODE_ENV = 'production'
  await build({ logLevel: 'warn', envDir, build: { outDir: folder, emptyOutDir: true, reportCompressedSize: false } })
}
