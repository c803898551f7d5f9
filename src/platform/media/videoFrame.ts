import { within } from '@/util/async/wait'

const WIDTH = 128
const QUALITY = 0.25
/** Some browsers report no error for a video that they can't read. */
const TIMEOUT_MS = 8000
/** An iPhone draws no frame before the first seek. */
const START_SECONDS = 0.001

/** A small picture of a video's beginning; nothing where the video can't be read. */
export async function videoThumbnail(address: string): Promise<Blob | undefined> {
  const video = Object.assign(document.createElement('video'), {
    muted: true,
    playsInline: true,
    preload: 'auto',
    crossOrigin: 'anonymous',
  })
  try {
    return (await within(TIMEOUT_MS, showStart(video, address))) ? await draw(video) : undefined
  } catch {
    return undefined
  } finally {
    video.removeAttribute('src')
    video.load()
  }
}

function showStart(video: HTMLVideoElement, address: string): Promise<boolean> {
  return new Promise((resolve) => {
    video.addEventListener('loadedmetadata', () => {
      video.currentTime = START_SECONDS
    })
    video.addEventListener('seeked', () => resolve(video.videoWidth > 0))
    video.addEventListener('error', () => resolve(false))
    video.src = address
  })
}

function draw(video: HTMLVideoElement): Promise<Blob> {
  const canvas = new OffscreenCanvas(WIDTH, Math.ceil((WIDTH * video.videoHeight) / video.videoWidth))
  canvas.getContext('2d')?.drawImage(video, 0, 0, canvas.width, canvas.height)
  return canvas.convertToBlob({ type: 'image/jpeg', quality: QUALITY })
}
