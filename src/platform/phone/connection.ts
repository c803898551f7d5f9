/** A connection that has just come back often fails its first requests. */
const SETTLING_MS = 10_000
const RETRY_MS = 2_000

let reconnectedAt = Number.NEGATIVE_INFINITY

// Tests without a browser import this too.
if ('window' in globalThis) window.addEventListener('online', () => (reconnectedAt = performance.now()))

/** Whether the phone has no connection at all. If it has one, that may still lead nowhere. */
export const isOffline = () => globalThis.navigator?.onLine === false

/**
 * For a request that has just failed: calls `run` once the phone has a connection again. If it has had one for some seconds
 * only, `run` is called two seconds later, and if it has had one for longer, never. Returns the function that ends this.
 */
export function onReconnect(run: () => void): () => void {
  let retry: ReturnType<typeof setTimeout> | undefined
  if (!navigator.onLine) window.addEventListener('online', run, { once: true })
  else if (performance.now() - reconnectedAt < SETTLING_MS) retry = setTimeout(run, RETRY_MS)
  return () => {
    clearTimeout(retry)
    window.removeEventListener('online', run)
  }
}
