/** Galleries come as bare addresses: only the ending tells a video from a picture. */
export const isVideo = (url: string): boolean => /\.mp4$/i.test(url)

/** What stands for a gallery on a poster or a card. */
export const firstPicture = (urls: readonly string[] | undefined) =>
  urls?.find((url) => /\.(png|jpe?g|webp)$/.test(url)) ?? ''

/** What a full-screen viewer is opened with. */
export interface ViewedList {
  readonly imgList: readonly string[]
  /** The one to begin with. */
  readonly url?: string
}

/** The same for a group of pictures that has a title. */
export interface PreviewArguments {
  readonly urls: readonly string[]
  readonly index?: number
  readonly title?: string
}

/** Kind 0 is a picture, any other a video. */
export type PreviewModel = readonly { readonly kind: number; readonly url: string }[]

/** The same for the viewer that has a tab for the videos. */
export interface ViewerArgument {
  readonly imgList: readonly string[]
  readonly videoList: readonly string[]
  /** The one to begin with. */
  readonly url: string
  readonly isVideo: boolean
}

/** A gallery as the viewers take it, beginning at the entry that was tapped. */
export function viewerArgument(urls: readonly string[], url: string): ViewerArgument {
  return {
    imgList: urls.filter((entry) => entry && !isVideo(entry)),
    videoList: urls.filter(isVideo),
    url,
    isVideo: isVideo(url),
  }
}
