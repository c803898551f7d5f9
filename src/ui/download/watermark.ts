import { findPicture } from '@/asset/pictures'
import { draw } from '@/platform/media/picture'

/**
 * The picture with our mark in its lower right corner, as a PNG. Returns nothing if that can't be written, and throws if the
 * picture can't be read.
 */
export async function imageAddWaterMark(file: File): Promise<File | undefined> {
  const [picture, mark] = await Promise.all([createImageBitmap(file), loadMark()])
  const canvas = draw(picture)
  const width = canvas.width / 5
  const height = (width * mark.height) / mark.width
  canvas.getContext('2d')?.drawImage(mark, canvas.width - width, canvas.height - height, width, height)
  const content = await canvas.convertToBlob({ type: 'image/png' }).catch(() => undefined)
  return content ? new File([content], file.name.replace(/\.\w+$/, '.png'), { type: content.type }) : undefined
}

async function loadMark(): Promise<HTMLImageElement> {
  const mark = new Image()
  mark.src = findPicture('icon_download_sy').url
  await mark.decode()
  return mark
}
