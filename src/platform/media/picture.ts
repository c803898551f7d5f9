/** The picture scaled down to fit a square of `size` pixels; one that is small enough, or unreadable here, stays as it is. */
export async function fitPicture(picture: File, size: number): Promise<File> {
  const bitmap = await createImageBitmap(picture).catch(() => null)
  if (!bitmap || Math.max(bitmap.width, bitmap.height) <= size) return picture
  const scale = size / Math.max(bitmap.width, bitmap.height)
  const canvas = new OffscreenCanvas(Math.round(bitmap.width * scale), Math.round(bitmap.height * scale))
  canvas.getContext('2d')?.drawImage(bitmap, 0, 0, canvas.width, canvas.height)
  // Only JPEG has no transparent parts to lose.
  const [type, ending] = picture.type === 'image/jpeg' ? ['image/jpeg', 'jpg'] : ['image/png', 'png']
  const content = await canvas.convertToBlob({ type, quality: 0.9 })
  return new File([content], `${picture.name.replace(/\.\w+$/, '')}.${ending}`, { type })
}
