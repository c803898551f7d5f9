import { hasInjectionContext, type InjectionKey, inject, provide } from 'vue'

export const viewKey: InjectionKey<() => boolean> = Symbol('view')

/** Says when everything below a component is in view, as of a page or a tab. What lies in a hidden one is hidden with it. */
export function provideView(isShown: () => boolean): void {
  const isOuterShown = inject(viewKey, undefined)
  provide(viewKey, isOuterShown ? () => isOuterShown() && isShown() : isShown)
}

/** Tells whether the page or tab that is being set up is in view. Nothing outside of any. */
export function useView(): (() => boolean) | undefined {
  return hasInjectionContext() ? inject(viewKey, undefined) : undefined
}
