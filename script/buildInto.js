import { build } from 'vite'

/**
 * Builds the app as it ships, beside whatever else is built or served from this checkout.
 * @param {string} folder
 */
export async function buildInto(folder) {
  // Test runners set another one, which would build the app for development.
  process.env.NODE_ENV = 'production'
  await build({ logLevel: 'warn', build: { outDir: folder, emptyOutDir: true, reportCompressedSize: false } })
}
