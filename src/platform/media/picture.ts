/** The formats that all browsers show. */
const COMMON_FORMATS = /^image\/(jpeg|png|gif|webp|avif|bmp|svg\+xml)$/
/** An iPhone draws no more than 4096 x 4096 pixels, and its camera takes up to 48 million. */
const MOST_PIXELS = 16_000_000

/**
 * The picture in a format that all browsers show, scaled down to fit a square of `size` pixels; nothing when not even
 * this phone's browser can read it.
 */
export async function showable(picture: File, size?: number): Promise<File | undefined> {
  if (!(await loads(picture))) return undefined
  // An iPhone also reads its camera's own format (HEIC), which other phones don't.
  const isCommon = !picture.type || COMMON_FORMATS.test(picture.type)
  if (isCommon && !size) return picture
  const bitmap = await createImageBitmap(picture).catch(() => null)
  const scale = bitmap && size ? Math.min(1, size / Math.max(bitmap.width, bitmap.height)) : 1
  if (isCommon && scale === 1) return picture
  // A JPEG can't be transparent. Photos don't need that, but a PNG or GIF may.
  const type = isCommon && picture.type !== 'image/jpeg' ? 'image/png' : 'image/jpeg'
  return bitmap ? redraw(picture, bitmap, scale, type).catch(() => undefined) : undefined
}

/** Whether the browser can read the picture. It isn't decoded for that: nine large photos would be too much for a phone. */
async function loads(picture: File): Promise<boolean> {
  const image = new Image()
  image.src = URL.createObjectURL(picture)
  const isReadable = await new Promise<boolean>((resolve) => {
    image.onload = () => resolve(true)
    image.onerror = () => resolve(false)
  })
  URL.revokeObjectURL(image.src)
  return isReadable
}

async function redraw({ name }: File, bitmap: ImageBitmap, scale: number, type: 'image/jpeg' | 'image/png') {
  const canvas = draw(bitmap, scale)
  const content = await canvas.convertToBlob({ type, quality: 0.9 })
  // Frees the canvas's memory. An iPhone would do so only after a while, and has no room for nine photos at once.
  canvas.width = 0
  return new File([content], `${name.replace(/\.\w+$/, '')}.${type === 'image/jpeg' ? 'jpg' : 'png'}`, { type })
}

/** Draws the picture on a canvas, and frees its bitmap. It is made smaller than wanted if a phone couldn't hold it. */
export function draw(bitmap: ImageBitmap, wanted = 1): OffscreenCanvas {
  const scale = Math.min(wanted, Math.sqrt(MOST_PIXELS / (bitmap.width * bitmap.height)))
  const canvas = new OffscreenCanvas(Math.round(bitmap.width * scale), Math.round(bitmap.height * scale))
  canvas.getContext('2d')?.drawImage(bitmap, 0, 0, canvas.width, canvas.height)
  bitmap.close()
  return canvas
}
