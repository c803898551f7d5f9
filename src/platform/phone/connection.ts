/** A connection that has just come back often fails its first requests. */
const SETTLING_MS = 10_000
const RETRY_MS = 2_000

let reconnectedAt = Number.NEGATIVE_INFINITY

// Tests without a browser import this too.
if ('window' in globalThis) window.addEventListener('online', () => (reconnectedAt = performance.now()))

/**
 * Calls `run` when the phone has a connection again, and shortly after if it has only just come back; never while the
 * connection is a steady one. Returns the function that ends this.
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
