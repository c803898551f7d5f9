import { navigator } from '@/navigation/Navigator'

/** Shows pictures in full screen, beginning with the one that was tapped. */
export function viewPictures(imgList: readonly string[], url: string): void {
  void navigator.open('/BigImagePage', { imgList, url })
}

/** Shows pictures and videos in full screen, beginning with the one that was tapped. */
export function viewMedia(imgList: readonly string[], url: string): void {
  void navigator.open('/BigImageAndVideo', { imgList, url })
}
