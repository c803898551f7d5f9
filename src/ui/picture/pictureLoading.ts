import { type InjectionKey, inject, type Ref, ref } from 'vue'

/**
 * Whether a part of a long page is near the screen. It isn't yet as long as it was only built ahead. Where nothing says so,
 * the browser watches each picture by itself.
 */
export const isNearKey: InjectionKey<Ref<boolean> | undefined> = Symbol('is near')

/** Stands where a picture isn't wanted yet. */
export const EMPTY_PICTURE = 'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7'

/** How a picture loads. In a `NearScreen` it is told when it is wanted: the browser needn't watch it as well. */
export function usePictureLoading(): { loading: 'eager' | 'lazy'; isWanted: Ref<boolean> } {
  const isNear = inject(isNearKey, undefined)
  return { loading: isNear ? 'eager' : 'lazy', isWanted: isNear ?? ref(true) }
}
