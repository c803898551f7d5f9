import { pause } from '@/util/async/wait'

export const isInForeground = () => document.visibilityState === 'visible'

/**
 * Whether the app doesn't leave the screen within this time. Phones stop its timers while it is away, so when the time is
 * over, people may be back already.
 */
export async function staysInForeground(milliseconds: number): Promise<boolean> {
  let hasLeft = false
  const stop = onBackground(() => {
    hasLeft = true
  })
  await pause(milliseconds)
  stop()
  return !hasLeft
}

/** Calls `run` whenever the app comes back to the screen; returns the function that ends this. */
export const onForeground = (run: () => void) => onVisibility('visible', run)

/** Calls `run` whenever the app leaves the screen; returns the function that ends this. */
export const onBackground = (run: () => void) => onVisibility('hidden', run)

function onVisibility(state: DocumentVisibilityState, run: () => void): () => void {
  const changed = () => {
    if (document.visibilityState === state) run()
  }
  document.addEventListener('visibilitychange', changed)
  return () => document.removeEventListener('visibilitychange', changed)
}
