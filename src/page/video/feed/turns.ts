import { type Ref, ref, shallowReactive, watch } from 'vue'
import { afterFrame, whenIdle } from '@/platform/phone/idle'
import { pause } from '@/util/async/wait'

/** Without movement for this long, the feed counts as still. */
const STILL_MS = 80
/** How many pages on each side of the current one are built in advance. */
const BUILT_AHEAD = 6

/**
 * Spreads the work of turning a page over several frames, so that the swipe doesn't jerk. The video starts at once. Its
 * page follows in the next frame (`awake`), and the pages beside it in the one after that (`middle`). All else waits
 * until the feed is still.
 */
export function useTurns(index: Readonly<Ref<number>>, count: () => number) {
  let movedAt = 0
  const isMoving = () => performance.now() - movedAt < STILL_MS

  const awake = aFrameLater(() => index.value)
  const middle = aFrameLater(() => awake.value)

  /** The page with which the viewer has stayed. The details of videos that were only swiped past aren't loaded. */
  const watched = ref(index.value)
  watch(index, async () => {
    while (isMoving()) await pause(STILL_MS)
    watched.value = index.value
  })

  const built = shallowReactive(new Set<number>())
  watch(middle, (place) => [place - 1, place, place + 1].forEach((near) => void built.add(near)), { immediate: true })

  /** Builds further pages while the phone is idle, so that people who swipe quickly find them ready. */
  async function buildAhead([place]: readonly [number, number]) {
    for (const other of built) if (Math.abs(other - place) > BUILT_AHEAD) built.delete(other)
    for (let step = 2; step <= BUILT_AHEAD; step++) {
      for (const next of [place + step, place - step]) {
        if (next < 0 || next >= count() || built.has(next)) continue
        await whenIdle()
        if (isMoving()) return
        built.add(next)
      }
    }
  }
  watch([watched, count], buildAhead, { immediate: true })

  return {
    awake,
    middle,
    watched,
    isBuilt: (place: number) => place === index.value || built.has(place),
    moved() {
      movedAt = performance.now()
    },
  }
}

function aFrameLater(place: () => number) {
  const later = ref(place())
  watch(place, async () => {
    await afterFrame()
    later.value = place()
  })
  return later
}
