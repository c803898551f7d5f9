import { pause } from '@/util/async/wait'

/**
 * Lets the app start without a connection: `public/offline.js` keeps what has been fetched so far. Browsers offer this only to
 * pages that came over a safe connection, and some not at all.
 */
export async function registerServiceWorker(): Promise<void> {
  const registration = await navigator.serviceWorker?.register('/offline.js').catch(() => undefined)
  if (!registration) return
  // After an update there is still the worker of the last build, which may keep other files. The browser would only look for the
  // new one later.
  await registration.update().catch(() => {})
  while (registration.installing ?? registration.waiting) await pause(100)
  registration.active?.postMessage(performance.getEntriesByType('resource').map(({ name }) => name))
}
