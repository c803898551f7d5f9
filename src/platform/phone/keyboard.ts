/**
 * Whether a key belongs to an input method, such as the Enter that confirms a Chinese word. `isComposing` doesn't tell: on
 * Android it is also true while somebody types a Latin word, until a blank follows.
 */
export const isComposing = ({ keyCode }: KeyboardEvent): boolean => keyCode === 229

/** What a field says as one types, for `@input`: `v-model` leaves out the word that is still being composed. */
export const typedIn = ({ target }: Event): string => (target as HTMLInputElement).value

/** What can be seen of the page above the phone's keyboard, in pixels from its edges. */
export interface Visible {
  readonly top: number
  readonly bottom: number
}

/**
 * Calls `tell` whenever another part of the page can be seen. Returns the function that ends this. On Android the keyboard
 * hides nothing, because the page gets shorter.
 */
export function onVisible(tell: (visible: Visible) => void): () => void {
  const listening = new AbortController()
  const view = window.visualViewport
  function measure() {
    if (!view) return
    const { clientWidth, clientHeight } = document.documentElement
    // On a tablet the app may stand in a frame, in the middle of the screen. The keyboard covers the ground below it, too.
    const below = Math.max(0, (clientHeight - document.body.offsetHeight) / 2)
    // Zoomed in with two fingers, the page shows less in both directions. That part isn't the keyboard's.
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
    // To show the field, iOS pushes the whole page up, and its title bar out of sight.
    if (top > 0) window.scrollTo(0, 0)
    tell(top + bottom)
  })
}
