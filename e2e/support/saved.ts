import { readFile } from 'node:fs/promises'
import jsQR from 'jsqr'
import { PNG } from 'pngjs'
import type { Traveller } from './Traveller.ts'

/** Taps a button that saves a file, and returns the file. */
export async function saveBy(app: Traveller, button: string) {
  const [download] = await Promise.all([app.page.waitForEvent('download'), app.tap(button)])
  return { name: download.suggestedFilename(), content: await readFile(await download.path()) }
}

/** What the QR code in a saved picture says, and where its middle lies across the picture, from 0 to 1. */
export function scan({ content }: { content: Buffer }) {
  const { data, width, height } = PNG.sync.read(content)
  const code = jsQR(new Uint8ClampedArray(data), width, height)
  if (!code) throw new Error('The picture has no code that can be scanned')
  const { topLeftCorner, topRightCorner } = code.location
  return { text: code.data, middle: (topLeftCorner.x + topRightCorner.x) / 2 / width }
}
