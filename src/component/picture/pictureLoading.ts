import { type InjectionKey, inject } from 'vue'

export const nearScreenKey: InjectionKey<boolean> = Symbol('near screen')

/** How a picture loads. In a `NearScreen` it is there only when it is wanted: the browser needn't watch it as well. */
export function usePictureLoading(): 'eager' | 'lazy' {
  return inject(nearScreenKey, false) ? 'eager' : 'lazy'
}
