/** Galleries come as bare addresses: only the ending tells a video from a picture. */
export const isVideo = (url: string): boolean => /\.mp4$/i.test(url)

/** What the full-screen viewers are opened with. */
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
