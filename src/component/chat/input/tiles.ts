import { type Component, ref } from 'vue'
import { choosePictures, takePicture } from '@/app/file/picker'
import CameraIcon from '~icons/mingcute/camera-line'
import PictureIcon from '~icons/mingcute/pic-line'

/** Something else than words to send, in the "more" panel. */
export interface Tile {
  readonly name: string
  readonly icon: Component
  /** What was chosen with it is still being sent. */
  readonly isBusy?: boolean
  run(): unknown
}

const PHOTO_SIZE = 1000

export function pictureTiles(send: (picture: File) => Promise<unknown>): Tile[] {
  const tileOf = (name: string, icon: Component, choose: () => Promise<File | undefined>): Tile => {
    const pictures = ref(0)
    return {
      name,
      icon,
      get isBusy() {
        return pictures.value > 0
      },
      async run() {
        const picture = await choose()
        if (!picture) return
        pictures.value++
        await send(picture)
        pictures.value--
      },
    }
  }
  return [
    tileOf('相机', CameraIcon, () => takePicture(PHOTO_SIZE)),
    tileOf('相册', PictureIcon, () => choosePictures().then(([picture]) => picture)),
  ]
}
