import type { InjectionKey, Ref } from 'vue'

/** Whether the buttons of the app bar stand on dark squares, as they do over a picture without a title. */
export const barIsClearKey: InjectionKey<Readonly<Ref<boolean>>> = Symbol('bar')

const BAR_HEIGHT = 56
/** The room for tabs under the bar. */
const TABS_HEIGHT = 48

/** How white the bar is, from 0 to 1, on the way to a block that begins at `blockTop` of the page. */
export function fadeTowards(blockTop: number, scrolled: number, statusBar: number): number {
  if (scrolled <= 0) return 0
  return scrolled >= blockTop - BAR_HEIGHT - TABS_HEIGHT - statusBar ? 1 : scrolled / blockTop
}
