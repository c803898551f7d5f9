import { type Component, ref } from 'vue'
import { choosePictures, takePicture } from '@/app/file/picker'
import * as MainService from '@/service/MainService'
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

export function pictureTiles(send: (url: string) => unknown): Tile[] {
  const tileOf = (name: string, icon: Component, choose: () => Promise<File | undefined>): Tile => {
    const uploads = ref(0)
    return {
      name,
      icon,
      get isBusy() {
        return uploads.value > 0
      },
      async run() {
        const picture = await choose()
        if (!picture) return
        uploads.value++
        const [url] = await MainService.uploadFiles([picture])
        uploads.value--
        if (url) send(url)
      },
    }
  }
  return [
    tileOf('相机', CameraIcon, () => takePicture(PHOTO_SIZE)),
    tileOf('相册', PictureIcon, () => choosePictures().then(([picture]) => picture)),
  ]
}
