import { findPicture } from '@/asset/pictures'

/** The picture with our mark in its lower right corner, as a PNG; nothing when it can't be written. Throws when it can't be read. */
export async function imageAddWaterMark(file: File): Promise<File | undefined> {
  const [picture, mark] = await Promise.all([createImageBitmap(file), loadMark()])
  const canvas = document.createElement('canvas')
  canvas.width = picture.width
  canvas.height = picture.height
  const pen = canvas.getContext('2d')
  if (!pen) return undefined
  const width = picture.width / 5
  const height = (width * mark.height) / mark.width
  pen.drawImage(picture, 0, 0)
  pen.drawImage(mark, picture.width - width, picture.height - height, width, height)
  const content = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/png'))
  return content ? new File([content], file.name.replace(/\.\w+$/, '.png'), { type: content.type }) : undefined
}

async function loadMark(): Promise<HTMLImageElement> {
  const mark = new Image()
  mark.src = findPicture('icon_download_sy').url
  await mark.decode()
  return mark
}
