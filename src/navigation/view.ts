import { getCurrentScope, hasInjectionContext, type InjectionKey, inject, provide } from 'vue'

export const viewKey: InjectionKey<() => boolean> = Symbol('view')

/** Says when everything below a component is in view, as of a page or a tab. What lies in a hidden one is hidden with it. */
export function provideView(isShown: () => boolean): void {
  const isOuterShown = inject(viewKey, undefined)
  provide(viewKey, isOuterShown ? () => isOuterShown() && isShown() : isShown)
}

/** That of the owner for whom something is being made later: `useOwner`. */
let ownersView: (() => boolean) | undefined

/** Tells whether the page or tab that is being set up is in view. Nothing outside of any. */
export function useView(): (() => boolean) | undefined {
  return ownersView ?? (hasInjectionContext() ? inject(viewKey, undefined) : undefined)
}

/**
 * For what a controller or component makes only later, such as the list under a tab that is first chosen. What the answered
 * function makes ends with that owner and knows its view, as if it had been there from the start.
 */
export function useOwner(): <Made>(make: () => Made) => Made {
  const [scope, view] = [getCurrentScope(), useView()]
  return (make) => {
    if (!scope?.active) return make()
    const outer = ownersView
    ownersView = view
    try {
      return scope.run(make) as ReturnType<typeof make>
    } finally {
      ownersView = outer
    }
  }
}
