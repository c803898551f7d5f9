import {
  type EffectScope,
  effectScope,
  getCurrentScope,
  hasInjectionContext,
  type InjectionKey,
  inject,
  provide,
} from 'vue'
import { useForeground } from './useForeground'

/** How much of a page or tab people see, in rising order. */
export enum Visibility {
  /** Another page lies above it, another tab was chosen, or the app is in the background. */
  hidden = 0,
  /** It lies under a sheet, which may show the same data. */
  behindSheet = 1,
  visible = 2,
}

export const visibilityKey: InjectionKey<() => Visibility> = Symbol('visibility')

/** Tells everything below a component how much of it people see: no more than of the page or tab around it. */
export function provideVisibility(visibility: () => Visibility): void {
  const outer = inject(visibilityKey, undefined)
  provide(visibilityKey, outer ? () => Math.min(outer(), visibility()) : visibility)
}

/** For what is created in these scopes later: Vue's `inject` works only while a component is being set up. */
const visibilityByScope = new WeakMap<EffectScope, () => Visibility>()

/** How much people see of the page or tab for which a controller or component is being created; undefined outside of any. */
export function useVisibility(): (() => Visibility) | undefined {
  const scope = getCurrentScope()
  return (
    (scope && visibilityByScope.get(scope)) ?? (hasInjectionContext() ? inject(visibilityKey, undefined) : undefined)
  )
}

/**
 * For a controller or component that creates some of its loaders or watchers later, such as the list under a tab that is first
 * chosen: `private readonly runInScope = useScope()`, and then `this.runInScope(() => new Pager(load))`. They end with it, and
 * know when its page is in view, like those that it creates at the start.
 */
export function useScope(): <Created>(create: () => Created) => Created {
  const [scope, visibility] = [getCurrentScope(), useVisibility()]
  if (scope && visibility) visibilityByScope.set(scope, visibility)
  return <Created>(create: () => Created) => (scope?.active ? (scope.run(create) as Created) : create())
}

/** For loaders and watchers that last as long as the app, or until `scope` is stopped: they are in view while the app is. */
export function forApp<Created>(create: () => Created, scope = effectScope(true)): Created {
  const isInForeground = useForeground()
  visibilityByScope.set(scope, () => (isInForeground() ? Visibility.visible : Visibility.hidden))
  return scope.run(create) as Created
}
