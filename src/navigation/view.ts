import { getCurrentScope, hasInjectionContext, type InjectionKey, inject, provide } from 'vue'

/** How much of a page or tab people see. */
export enum View {
  none = 0,
  /** It lies under a sheet, which may show the same data. */
  dimmed = 1,
  full = 2,
}

export const viewKey: InjectionKey<() => View> = Symbol('view')

/** Sets it for everything below a component. What lies in a hidden page or tab is hidden with it. */
export function provideView(view: () => View): void {
  const outer = inject(viewKey, undefined)
  provide(viewKey, outer ? () => Math.min(outer(), view()) : view)
}

/** That of the owner for whom something is being made later: `useOwner`. */
let ownersView: (() => View) | undefined

/** That of the page or tab that is being set up. Nothing outside of any. */
export function useView(): (() => View) | undefined {
  return ownersView ?? (hasInjectionContext() ? inject(viewKey, undefined) : undefined)
}

/**
 * For what a controller or component makes only later, such as the list under a tab that is first chosen. What the returned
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
