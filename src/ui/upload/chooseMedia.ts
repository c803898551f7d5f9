import { ToastUtil } from '@/app/feedback/ToastUtil'
import { choosePictures, chooseVideos } from '@/app/file/picker'
import { navigator } from '@/navigation/Navigator'
import OptionSheet from '../sheet/OptionSheet.vue'

/** How a form gets its files from the phone; each way is told how many there is room for. */
export type MediaSources = Record<'pictures' | 'videos', (room: number) => Promise<File[]>>

const options = [
  { value: 'pictures', label: '选择照片' },
  { value: 'videos', label: '选择视频' },
] as const

const gallery: MediaSources = {
  pictures: choosePictures,
  videos: (room) => chooseVideos(room).then(keepPlayable),
}

/** Asks whether pictures or videos are wanted, then lets the person choose them. */
export async function chooseMedia(room: number, sources = gallery): Promise<File[]> {
  const kind = await navigator.sheet(OptionSheet, { options, cancel: true })
  return kind ? sources[kind](room) : []
}

function keepPlayable(videos: readonly File[]): File[] {
  const isPlayable = ({ name }: File) => name.endsWith('mp4')
  for (const video of videos) if (!isPlayable(video)) tellUnplayable(video)
  return videos.filter(isPlayable)
}

export function tellUnplayable({ name }: File): void {
  ToastUtil.showToast(`系统已自动过滤掉不兼容的${name.split('.').at(-1)}视频格式`)
}
