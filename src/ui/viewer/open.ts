import { navigator } from '@/navigation/Navigator'

/** Shows pictures in full screen, beginning with the one that was tapped. */
export function viewPictures(imgList: readonly string[], url: string): void {
  void navigator.open('/BigImagePage', { imgList, url })
}

/** The same for a list of pictures and videos. */
export function viewMedia(imgList: readonly string[], url: string): void {
  void navigator.open('/BigImageAndVideo', { imgList, url })
}
