// Starts the app from the page and the files that it was last used with, where the connection is gone or hangs. Else the page
// comes from the server, so nobody stays with an old build. A file's name tells its content: a kept one is never outdated,
// and may be all that is left of it. The payment's pages and the staff's lie on the same origin, and pass by.
const HOME = `${location.origin}/`
const FILES = `${HOME}assets/`
/** As long as the app's own start waits for an answer. */
const TIME_LIMIT = 5000

const cacheName = 'offline'
const openCache = () => caches.open(cacheName)
/** Where the phone's storage fails, the connection may still do. */
const findKept = (address) => caches.match(address, { cacheName }).catch(() => undefined)

self.addEventListener('fetch', (event) => {
  const { mode, url } = event.request
  const [address] = url.split(/[?#]/)
  if (mode === 'navigate' && address === HOME) event.respondWith(bringPage(event.request))
  else if (address.startsWith(FILES)) event.respondWith(findKept(address).then((kept) => kept ?? fetch(event.request)))
})

async function bringPage(request) {
  const line = new AbortController()
  // Many web servers don't say how long the page stays valid. The browser would take it from its cache for days.
  const page = fetch(request, { cache: 'no-cache', signal: line.signal })
  // A connection can die in the middle of it.
  const whole = page.then((answer) => answer.clone().arrayBuffer())
  const pause = new Promise((resolve) => setTimeout(resolve, TIME_LIMIT))
  if (await Promise.race([whole, pause]).catch(() => false)) return page
  const kept = await findKept(HOME)
  // The next start would wait for what still hangs.
  if (kept) line.abort()
  return kept ?? page
}

// The app tells what it has fetched so far.
self.addEventListener('message', (event) => event.waitUntil(keep(event.data)))

async function keep(urls) {
  const files = [...new Set(urls)].filter((url) => url.startsWith(FILES))
  const page = await fetch(HOME, { redirect: 'error' })
  const named = (await page.clone().text()).match(/\/assets\/[\w.-]+/g) ?? []
  // Else it is some wifi's own page, or a build that hasn't run yet: most of its files would be missing.
  if (!page.ok || !named.length || !named.every((path) => files.includes(location.origin + path))) return
  const cache = await openCache()
  const kept = (await cache.keys()).map(({ url }) => url)
  await cache.addAll(files.filter((url) => !kept.includes(url)))
  await cache.put(HOME, page)

  // Another window may still show an older build.
  if ((await clients.matchAll({ includeUncontrolled: true })).length > 1) return
  for (const url of kept) if (url !== HOME && !files.includes(url)) await cache.delete(url)
}
