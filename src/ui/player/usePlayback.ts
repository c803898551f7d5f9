import { onBeforeUnmount, onMounted, type ShallowRef, shallowRef, watch } from 'vue'
import { useEntry } from '@/navigation/controller'
import { useForeground } from '@/navigation/useForeground'
import { onReconnect } from '@/platform/phone/connection'
import { Playback } from './Playback'

const FIRST_WAIT_MS = 3000
const LONGEST_WAIT_MS = 60_000

export interface PlaybackRules {
  /**
   * When a video that the user has paused stays paused: after the app was in the background, or (`'covering'`) also after a
   * page has covered it. Otherwise it plays on when it comes back.
   */
  readonly pauseOutlasts?: () => 'background' | 'covering' | undefined
  /** Whenever this changes, the video begins anew. */
  readonly take?: () => unknown
}

/** Plays a video while it is in view and its page and the app are in front, and releases it with its component. */
export function usePlayback(
  video: Readonly<ShallowRef<HTMLVideoElement | null>>,
  inView: () => boolean,
  url: () => string,
  { pauseOutlasts, take }: PlaybackRules = {},
) {
  const entry = useEntry()
  const playback = shallowRef<Playback>()
  const isInForeground = useForeground()

  onMounted(() => {
    if (video.value) playback.value = new Playback(video.value)
  })
  onBeforeUnmount(() => playback.value?.release())

  // Only getters: with a shallow ref among them, Vue would also call this when no value has changed, as when a sheet closes.
  watch(
    [() => inView() && entry.isOpen && !entry.isCovered, url, () => take?.(), isInForeground, () => playback.value],
    ([isShown, address, newTake], [wasShown, oldAddress, oldTake]) => {
      const player = playback.value
      if (address !== oldAddress || newTake !== oldTake) player?.rewind()
      const keepsRest = pauseOutlasts?.() === 'covering' || (pauseOutlasts?.() === 'background' && wasShown)
      if (!isShown || !isInForeground()) player?.pause()
      else if (!(keepsRest && player?.isAtRest)) void player?.play()
    },
    { flush: 'post' },
  )

  // What a lost connection has stopped is tried again, each time after twice as long.
  let wait = FIRST_WAIT_MS
  watch(
    () => inView() && entry.isOnTop && isInForeground() && playback.value?.state.hasFailed,
    (isDue, _, onCleanup) => {
      if (!isDue) return
      const retry = () => void playback.value?.play()
      const timer = setTimeout(retry, wait)
      wait = Math.min(2 * wait, LONGEST_WAIT_MS)
      onCleanup(() => clearTimeout(timer))
      onCleanup(onReconnect(retry))
    },
  )

  return playback
}
