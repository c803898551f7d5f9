const QUIET_MS = 120
const TIMEOUT_MS = 6000

/** These may stay open as long as the page does. */
const ENDLESS = ['media', 'websocket', 'eventsource']

/**
 * Tells when a page has nothing more to load.
 * @param {import('@playwright/test').Page} page
 * @param {(url: URL) => boolean} isHeld Whether an answer will never come.
 */
export function watchLoading(page, isHeld) {
  const open = new Set()
  let lastChange = Date.now()
  const end = (/** @type {import('@playwright/test').Request} */ request) => {
    open.delete(request)
    lastChange = Date.now()
  }
  page.on('requestfinished', end)
  page.on('requestfailed', end)
  page.on('request', (request) => {
    lastChange = Date.now()
    if (!ENDLESS.includes(request.resourceType()) && !isHeld(new URL(request.url()))) open.add(request)
  })

  /** Resolves when the page has been quiet for a moment, or at the timeout. */
  return async function settled() {
    const start = Date.now()
    lastChange = start
    while (Date.now() - start < TIMEOUT_MS && (open.size > 0 || Date.now() - lastChange < QUIET_MS)) {
      await page.waitForTimeout(20)
    }
    await page.evaluate(picturesDrawn)
  }
}

/** Runs in the page. */
async function picturesDrawn() {
  await document.fonts.ready
  const pictures = [...document.images].filter((picture) => picture.complete && picture.checkVisibility())
  await Promise.allSettled(pictures.map((picture) => picture.decode()))
  await new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)))
}
