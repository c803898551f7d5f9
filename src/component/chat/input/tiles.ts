import type { Component } from 'vue'
import { choosePictures, takePicture } from '@/platform/media/picker'
import * as MainService from '@/service/MainService'
import CameraIcon from '~icons/mingcute/camera-line'
import PictureIcon from '~icons/mingcute/pic-line'

/** Something else than words to send, in the "more" panel. */
export interface Tile {
  readonly name: string
  readonly icon: Component
  run(): unknown
}

const PHOTO_SIZE = 1000

export function pictureTiles(send: (url: string) => unknown): Tile[] {
  async function upload(picture: File | undefined) {
    const [url] = picture ? await MainService.uploadFiles([picture]) : []
    if (url) send(url)
  }
  return [
    { name: '相机', icon: CameraIcon, run: () => takePicture(PHOTO_SIZE).then(upload) },
    { name: '相册', icon: PictureIcon, run: () => choosePictures().then(([picture]) => upload(picture)) },
  ]
}
