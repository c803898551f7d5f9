/** Calls `run` when the phone has a connection again; never while it has one. Returns the function that ends this. */
export function onReconnect(run: () => void): () => void {
  if (!navigator.onLine) window.addEventListener('online', run, { once: true })
  return () => window.removeEventListener('online', run)
}
