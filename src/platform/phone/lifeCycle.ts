export const isInForeground = () => document.visibilityState === 'visible'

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
