import {
  type EffectScope,
  effectScope,
  getCurrentScope,
  hasInjectionContext,
  type InjectionKey,
  inject,
  provide,
} from 'vue'
import { useInFront } from './useInFront'

/** How much of a page or tab people see. */
export enum View {
  none = 0,
  /** It lies under a sheet, which may show the same data. */
  behindSheet = 1,
  full = 2,
}

export const viewKey: InjectionKey<() => View> = Symbol('view')

/** Tells everything below a component how much of it people see: no more than of the page or tab around it. */
export function provideView(view: () => View): void {
  const outer = inject(viewKey, undefined)
  provide(viewKey, outer ? () => Math.min(outer(), view()) : view)
}

/** While the function of `useOwner` runs, the view of that owner. */
let ownersView: (() => View) | undefined

/** How much people see of the page or tab for which a controller or component is being made; undefined outside of any. */
export function useView(): (() => View) | undefined {
  return ownersView ?? (hasInjectionContext() ? inject(viewKey, undefined) : undefined)
}

/**
 * For a controller or component that makes loaders or watchers only later, such as the list under a tab that is first chosen.
 * What it makes in the returned function ends with it and is renewed with it, as if made at the start.
 */
export function useOwner(): <Made>(make: () => Made) => Made {
  const [scope, view] = [getCurrentScope(), useView()]
  return (make) => (scope?.active ? makeIn(scope, view, make) : make())
}

/** What it makes lasts as long as the app, or until its scope is stopped, and is in view while the app is on the screen. */
export function forApp<Made>(make: () => Made, scope = effectScope(true)): Made {
  const isInFront = useInFront()
  return makeIn(scope, () => (isInFront() ? View.full : View.none), make)
}

function makeIn<Made>(scope: EffectScope, view: typeof ownersView, make: () => Made): Made {
  const outer = ownersView
  ownersView = view
  try {
    return scope.run(make) as Made
  } finally {
    ownersView = outer
  }
}
