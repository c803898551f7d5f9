import { phone } from '../phone.js'

const TALLEST = 8000

/**
 * @param {import('@playwright/test').Page} page
 * @param {{ save: string, full?: boolean }} options
 * @param {() => Promise<void>} settled
 */
export async function takePicture(page, { save, full }, settled) {
  if (full) {
    // The page scrolls inside the phone's frame, so the phone grows until nothing is left to scroll.
    const hidden = await page.evaluate(hiddenHeight)
    const height = Math.min(phone.viewport.height + hidden, TALLEST)
    await page.setViewportSize({ ...phone.viewport, height })
    await settled()
  }
  await page.screenshot({ path: save, animations: 'disabled' })
}

/** Runs in the page. */
function hiddenHeight() {
  const parts = [...document.querySelectorAll(':not([inert], [inert] *)')]
  return Math.max(0, ...parts.filter(scrolls).map((part) => part.scrollHeight - part.clientHeight))

  function scrolls(/** @type {Element} */ part) {
    return ['auto', 'scroll'].includes(getComputedStyle(part).overflowY)
  }
}
