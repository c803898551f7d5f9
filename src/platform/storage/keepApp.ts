/**
 * Lets the app start without a connection: `public/offline.js` keeps what has been fetched so far. Browsers offer this only to
 * pages that came over a safe connection, and some not at all.
 */
export async function keepApp(): Promise<void> {
  const worker = await navigator.serviceWorker?.register('/offline.js').catch(() => undefined)
  if (!worker) return
  const { active } = await navigator.serviceWorker.ready
  active?.postMessage(performance.getEntriesByType('resource').map(({ name }) => name))
}
