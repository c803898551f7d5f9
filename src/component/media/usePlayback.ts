import { onBeforeUnmount, onMounted, ref, type ShallowRef, shallowRef, watch } from 'vue'
import { useEntry } from '@/navigation/controller'
import { onBackground, onForeground } from '@/platform/lifeCycle'
import { Playback } from './Playback'

/** Plays a video while it is in view and its page and the app are in front, and lets it go with its component. */
export function usePlayback(
  video: Readonly<ShallowRef<HTMLVideoElement | null>>,
  inView: () => boolean,
  url: () => string,
) {
  const entry = useEntry()
  const playback = shallowRef<Playback>()
  const isInFront = ref(true)
  const listeners = [
    onBackground(() => {
      isInFront.value = false
    }),
    onForeground(() => {
      isInFront.value = true
    }),
  ]

  onMounted(() => {
    if (video.value) playback.value = new Playback(video.value)
  })
  onBeforeUnmount(() => {
    for (const stop of listeners) stop()
    playback.value?.release()
  })

  watch(
    [() => inView() && entry.isOpen && !entry.isCovered && isInFront.value, playback, url],
    ([isSeen]) => {
      if (isSeen) void playback.value?.play()
      else playback.value?.pause()
    },
    { flush: 'post' },
  )

  return playback
}
