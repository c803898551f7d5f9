import { type Component, markRaw } from 'vue'
import type { PageSource } from '@/navigation/Entry'
import type { PageContract } from '@/navigation/pages'
import type { Parser } from './link'

interface RouteOptions<Argument> extends Pick<PageSource, 'focuses' | 'beforeLeave'> {
  /** Opens the login page instead while nobody is logged in. */
  readonly requiresAuth?: true
  /** Only the app's own code opens it, never a link of the back end. */
  readonly internal?: true
  /** Checks the argument that a link brings. */
  readonly link?: Parser<Argument>
  /** Links may name the page, but only the app has its argument: they open the page of this name instead. */
  readonly redirectLinks?: string
}

export type RouteRecord = PageSource & RouteOptions<unknown>

export const REQUIRES_AUTH = { requiresAuth: true } as const
export const INTERNAL = { internal: true } as const

/** A page with an argument says how to check what links bring (`link`), or no link opens it (`internal`, `redirectLinks`). */
type OptionsFor<Argument> = [Argument] extends [undefined]
  ? [options?: RouteOptions<Argument>]
  : [options: RouteOptions<Argument> & (typeof INTERNAL | { link: Parser<Argument> } | { redirectLinks: string })]

/**
 * A page whose code arrives when it is first opened, or ahead of that. `importPage` doesn't name the component's own type:
 * that depends on the table of pages, which would then depend on itself.
 */
export function page<Argument = undefined, Result = undefined>(
  importPage: () => Promise<object>,
  ...[options]: NoInfer<OptionsFor<Argument>>
): RouteRecord & PageContract<Argument, Result> {
  let ready: Component | null = null
  return {
    ...options,
    get ready() {
      return ready
    },
    async load() {
      ready ??= markRaw(((await importPage()) as { default: Component }).default)
      return ready
    },
  }
}

/** A page whose code is part of the app's first script. */
export function builtIn(view: object): RouteRecord & PageContract<undefined, undefined> {
  const ready: Component = markRaw(view)
  return { ready, load: () => Promise.resolve(ready) }
}
