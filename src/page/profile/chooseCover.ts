import { choosePicture } from '@/app/file/picker'
import { navigator } from '@/navigation/Navigator'
import CropSheet from '@/ui/upload/CropSheet.vue'

const LARGEST_SOURCE = 1000

/** A picture of the gallery or the camera, cut to that size; nothing when the user changed their mind on the way. */
export async function chooseCover(
  size: { width: number; height: number },
  source = choosePicture,
): Promise<File | undefined> {
  const from = navigator.top
  const picture = await source(LARGEST_SOURCE)
  if (!picture || navigator.top !== from) return undefined
  // There the finger moves the picture, not the sheet.
  return navigator.sheet(CropSheet, { picture, ...size }, { dismissible: false })
}
