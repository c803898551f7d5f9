import { build } from 'vite'

/**
 * Builds the app as it ships, beside whatever else is built or served from this checkout.
 * @param {string} folder
 */
export async function buildInto(folder) {
  // Test runners set another one, and so does Vite when it imports a file: the app would be built for development.
  process.env.NODE_ENV = 'production'
  await build({ logLevel: 'warn', build: { outDir: folder, emptyOutDir: true, reportCompressedSize: false } })
}
