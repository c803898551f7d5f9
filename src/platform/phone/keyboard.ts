/**
 * Tells how much of the page's lower end the phone's keyboard hides, whenever that changes; returns the function that
 * ends this. Android makes the page shorter by itself, so there it is nothing.
 */
export function onKeyboard(tell: (hidden: number) => void): () => void {
  const listening = new AbortController()
  const view = window.visualViewport
  function measure() {
    if (!view) return
    const hidden = Math.max(0, Math.round(document.documentElement.clientHeight - view.height))
    // iOS pushes the page up to show the field, and its bar out of sight.
    if (hidden > 0 && view.offsetTop > 0) window.scrollTo(0, 0)
    tell(hidden)
  }
  for (const event of ['resize', 'scroll']) view?.addEventListener(event, measure, { signal: listening.signal })
  return () => listening.abort()
}
