import { create } from 'qrcode'

/** The dark squares of a text's QR code as a path, one unit each. It stays blank for a text that is empty or too long. */
export function drawCode(text: string): { size: number; path: string } {
  try {
    const { size, data } = create(text, { errorCorrectionLevel: 'L' }).modules
    const squares = Array.from(data, (isDark, place) =>
      isDark ? `M${place % size} ${Math.floor(place / size)}h1v1h-1z` : '',
    )
    return { size, path: squares.join('') }
  } catch {
    return { size: 1, path: '' }
  }
}
