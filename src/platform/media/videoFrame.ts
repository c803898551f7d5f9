import { within } from '@/util/async/wait'

const WIDTH = 128
const QUALITY = 0.25
/** Some browsers neither show a video that they can't read nor say so. */
const PATIENCE = 8000
/** An iPhone draws nothing before it has moved to a frame. */
const START = 0.001

/** A small picture of a video's beginning; nothing where the video can't be read. */
export async function videoThumbnail(address: string): Promise<Blob | undefined> {
  const video = Object.assign(document.createElement('video'), {
    muted: true,
    playsInline: true,
    preload: 'auto',
    crossOrigin: 'anonymous',
  })
  try {
    return (await within(PATIENCE, showStart(video, address))) ? await draw(video) : undefined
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
      video.currentTime = START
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
