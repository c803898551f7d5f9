const SIZE = 16

let pen: CanvasRenderingContext2D | null | undefined

/** Whether the phone has one coloured picture for an emoji: neither an empty box, nor its parts side by side. */
export function canDrawEmoji(emoji: string): boolean {
  pen ??= document.createElement('canvas').getContext('2d', { willReadFrequently: true })
  if (!pen) return false
  pen.font = `${SIZE}px sans-serif`
  pen.textBaseline = 'top'
  if (pen.measureText(emoji).width > SIZE * 1.8) return false
  pen.clearRect(0, 0, SIZE * 2, SIZE * 2)
  pen.fillText(emoji, 0, 0)
  // The pen is black: any colour is the picture's own.
  return pen.getImageData(0, 0, SIZE * 2, SIZE * 2).data.some((value, index) => index % 4 < 3 && value > 32)
}
