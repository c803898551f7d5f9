/** After this long without progress, a video counts as stalled. */
const TIMEOUT_MS = 3000

type Video = Pick<HTMLVideoElement, 'addEventListener' | 'play' | 'currentTime'>

/** Plays a video and calls `onFinish` once, when it ends, fails or stalls. Returns a function that cancels the call. */
export function playOnce(video: Video, onFinish: () => void): () => void {
  const watching = new AbortController()
  const { signal } = watching
  let position = video.currentTime
  let timer = setTimeout(finish, TIMEOUT_MS)

  function stop() {
    clearTimeout(timer)
    watching.abort()
  }

  function finish() {
    if (signal.aborted) return
    stop()
    onFinish()
  }

  function follow() {
    if (video.currentTime === position) return
    position = video.currentTime
    clearTimeout(timer)
    timer = setTimeout(finish, TIMEOUT_MS)
  }

  video.addEventListener('timeupdate', follow, { signal })
  for (const end of ['ended', 'error']) video.addEventListener(end, finish, { signal })
  video.play().catch(finish)
  return stop
}
