// Starts the app without a line, from the page and the files that it was last used with. While there is one, everything
// comes from there, so nobody gets an old build. The payment's pages and the staff's lie on the same origin, and pass by.
const HOME = `${location.origin}/`
const FILES = `${HOME}assets/`

const openCache = () => caches.open('offline')

self.addEventListener('fetch', (event) => {
  const { mode, url } = event.request
  const [address] = url.split(/[?#]/)
  if (mode === 'navigate' ? address !== HOME : !address.startsWith(FILES)) return
  const findKept = async () => (await (await openCache()).match(address)) ?? Response.error()
  event.respondWith(fetch(event.request).catch(findKept))
})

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
