import { ToastUtil } from '@/app/feedback/ToastUtil'
import { choosePicture, chooseVideos } from '@/app/file/picker'
import type { MediaSources } from '@/ui/upload/chooseMedia'

const LARGEST_PICTURE = 1000

/** People add one picture or video at a time. Large pictures are scaled down, and videos must be MP4. */
export const evidenceSources: MediaSources = {
  async pictures() {
    const picture = await choosePicture(LARGEST_PICTURE)
    return picture ? [picture] : []
  },

  async videos() {
    const videos = await chooseVideos()
    if (videos.every(({ name }) => /mp4$/i.test(name))) return videos
    ToastUtil.showToast('暂只支持MP4格式')
    return []
  },
}
