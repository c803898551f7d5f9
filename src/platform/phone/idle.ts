import { pause } from '@/util/async/wait'

const CHECK_INTERVAL_MS = 500
const MAX_CHECKS = 20

/** Resolves when the browser has nothing else to do; Safari doesn't tell, and is given a moment. */
export function whenIdle(): Promise<unknown> {
  return new Promise((resolve) => globalThis.requestIdleCallback?.(resolve) ?? setTimeout(resolve, 200))
}

/** Resolves when the next frame has been drawn. */
export const afterFrame = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))

/** Resolves when the pictures on the screen have loaded, or after ten seconds. */
export async function whenPicturesStand(): Promise<void> {
  for (let check = 0; check < MAX_CHECKS; check++) {
    await pause(CHECK_INTERVAL_MS)
    if (![...document.images].some(isAwaited)) return
  }
}

function isAwaited(picture: HTMLImageElement): boolean {
  if (picture.complete) return false
  const { top, bottom, left, right } = picture.getBoundingClientRect()
  return bottom > 0 && top < innerHeight && right > 0 && left < innerWidth
}

/** The user has asked the browser to fetch no more than is needed. */
export function savesData(): boolean {
  const { connection }: Navigator & { connection?: { saveData?: boolean } } = navigator
  return connection?.saveData === true
}
