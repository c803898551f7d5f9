/** A video that stands still for so many milliseconds isn't waited for. */
const PATIENCE = 3000

type Video = Pick<HTMLVideoElement, 'addEventListener' | 'play' | 'currentTime'>

/** Plays a video, and tells once that it is over or won't go on. Answers the function that ends this without a word. */
export function playOnce(video: Video, onFinish: () => void): () => void {
  const watching = new AbortController()
  const { signal } = watching
  let position = video.currentTime
  let timer = setTimeout(finish, PATIENCE)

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
    timer = setTimeout(finish, PATIENCE)
  }

  video.addEventListener('timeupdate', follow, { signal })
  for (const end of ['ended', 'error']) video.addEventListener(end, finish, { signal })
  video.play().catch(finish)
  return stop
}
