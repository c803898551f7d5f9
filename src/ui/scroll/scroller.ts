import { type InjectionKey, inject } from 'vue'
import type { Place } from './nearness'

export type Refresh = () => Promise<unknown>

/** The part of the screen that scrolls, as the pieces inside it see it. */
export interface Scroller {
  /** Looks as if it had been pulled down, until a refresh that code started is over. */
  showPull(refreshed: Promise<unknown>): void
  /** Jumps to a distance from the content's top. */
  scrollTo(top: number): void
  /** Pulling the content down runs it; returns the function that ends this. */
  onPull(refresh: Refresh): () => void
  /**
   * Calls `moved` whenever the element comes near the visible part or leaves it, with its height; returns the function that
   * ends this. With `mayWait`, an element further away is reported too, once there is nothing else to do.
   */
  watch(element: Element, moved: (place: Place, height: number) => void, options?: { mayWait?: boolean }): () => void
}

export const scrollerKey: InjectionKey<Scroller> = Symbol('scroller')

export function useScroller(): Scroller | undefined {
  return inject(scrollerKey, undefined)
}
