import { type InjectionKey, inject, type Ref, ref } from 'vue'

/**
 * Whether the part of a long page that a picture stands in is near the screen. A part that was only built ahead isn't. Where
 * nothing provides this, the browser decides for each picture when to load it.
 */
export const isNearKey: InjectionKey<Ref<boolean> | undefined> = Symbol('is near')

/** Stands where a picture isn't wanted yet. */
export const EMPTY_PICTURE = 'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7'

/** How a picture loads. A `NearScreen` around it tells when it is wanted, so the browser needn't watch it as well. */
export function usePictureLoading(): { loading: 'eager' | 'lazy'; isWanted: Ref<boolean> } {
  const isNear = inject(isNearKey, undefined)
  return { loading: isNear ? 'eager' : 'lazy', isWanted: isNear ?? ref(true) }
}
