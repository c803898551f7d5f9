import { choosePicture } from '@/app/file/picker'
import { navigator } from '@/navigation/Navigator'
import CropSheet from '@/ui/upload/CropSheet.vue'

const LARGEST_SOURCE = 1000

/** Lets the user choose or take a picture, and cut it to this size. Returns nothing if they give up on the way. */
export async function chooseCover(
  size: { width: number; height: number },
  source = choosePicture,
): Promise<File | undefined> {
  const from = navigator.top
  const picture = await source(LARGEST_SOURCE)
  if (!picture || navigator.top !== from) return undefined
  // People move the picture with their finger there, which would otherwise drag the sheet shut.
  return navigator.sheet(CropSheet, { picture, ...size }, { dismissible: false })
}
