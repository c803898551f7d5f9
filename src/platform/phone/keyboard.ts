/**
 * Whether a key belongs to an input method, such as the Enter that confirms a Chinese word. Only the code tells: on Android a
 * Latin word is being composed, too, until a blank follows it.
 */
export const composes = ({ keyCode }: KeyboardEvent): boolean => keyCode === 229

/** What a field says as one types, for `@input`: `v-model` leaves out the word that is still being composed. */
export const typedIn = ({ target }: Event): string => (target as HTMLInputElement).value

/** What can be seen of the page above the phone's keyboard, in pixels from its edges. */
export interface Visible {
  readonly top: number
  readonly bottom: number
}

/** Tells it whenever it changes; returns the function that ends this. Android makes the page shorter by itself. */
export function onVisible(tell: (visible: Visible) => void): () => void {
  const listening = new AbortController()
  const view = window.visualViewport
  function measure() {
    if (!view) return
    const { clientWidth, clientHeight } = document.documentElement
    // On a tablet the app may stand in a frame, in the middle of the screen. The keyboard covers the ground below it, too.
    const below = Math.max(0, (clientHeight - document.body.offsetHeight) / 2)
    // Enlarged with two fingers, the page shows less in both directions.
    const hidden = Math.max(0, Math.round(clientHeight - below - (view.height * clientWidth) / view.width))
    const top = Math.min(hidden, Math.round(view.offsetTop))
    tell({ top, bottom: hidden - top })
  }
  for (const event of ['resize', 'scroll']) view?.addEventListener(event, measure, { signal: listening.signal })
  return () => listening.abort()
}

/** For pages that make room for the keyboard: tells how much of their lower end it hides. */
export function onKeyboard(tell: (hidden: number) => void): () => void {
  return onVisible(({ top, bottom }) => {
    // iOS pushes the page up to show the field, and its bar out of sight.
    if (top > 0) window.scrollTo(0, 0)
    tell(top + bottom)
  })
}
