import { readFile } from 'node:fs/promises'
import jsQR from 'jsqr'
import { PNG } from 'pngjs'
import type { Traveller } from './Traveller.ts'

/** Taps a button that saves a file, and answers the file. */
export async function saveBy(app: Traveller, button: string) {
  const [download] = await Promise.all([app.page.waitForEvent('download'), app.tap(button)])
  return { name: download.suggestedFilename(), content: await readFile(await download.path()) }
}

/** What the QR code in a saved picture says. */
export function scan({ content }: { content: Buffer }): string | undefined {
  const { data, width, height } = PNG.sync.read(content)
  return jsQR(new Uint8ClampedArray(data), width, height)?.data
}
