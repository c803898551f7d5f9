import { isVideo } from '../media/gallery'

export interface Size {
  readonly width: number
  readonly height: number
}

/** A picture that is read from top to bottom, such as a long screenshot. */
export const isLong = ({ width, height }: Size): boolean => height / width > 2.5

/** The word in the corner of a small picture; ordinary ones have none. */
export function badgeOf(url: string, size?: Size | null): string | undefined {
  if (isVideo(url)) return '视频'
  if (/\.gif$/i.test(url)) return 'GIF'
  return size && isLong(size) ? '长图' : undefined
}

export interface ViewerItem {
  readonly url: string
  readonly isVideo: boolean
  /** Of a file that can't be shown: its name stands in its place. */
  readonly documentName?: string
}

export const asPicture = (url: string): ViewerItem => ({ url, isVideo: false })
export const asVideo = (url: string): ViewerItem => ({ url, isVideo: true })
export const asDocument = (url: string, documentName: string): ViewerItem => ({ url, isVideo: false, documentName })
export const byEnding = (url: string): ViewerItem => ({ url, isVideo: isVideo(url) })
