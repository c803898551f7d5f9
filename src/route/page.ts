import { type Component, markRaw } from 'vue'
import type { PageSource } from '@/navigation/Entry'
import type { PageContract } from '@/navigation/pages'
import type { Reader } from './link'

interface Rules<Argument> extends Pick<PageSource, 'focuses' | 'beforeLeave'> {
  /** Opens the login page instead while nobody is logged in. */
  readonly guarded?: true
  /** Only the app's own code opens it, never a link of the back end. */
  readonly internal?: true
  /** Reads the argument that a link brings. */
  readonly link?: Reader<Argument>
  /** Links may name it, but only the app has its argument: without one, the page of this name opens instead. */
  readonly otherwise?: string
}

export type Route = PageSource & Rules<unknown>

export const GUARDED = { guarded: true } as const
export const INTERNAL = { internal: true } as const

/** A page with an argument needs a reader for what links bring (`link`), or no link opens it (`internal`, `otherwise`). */
type RulesFor<Argument> = [Argument] extends [undefined]
  ? [rules?: Rules<Argument>]
  : [rules: Rules<Argument> & (typeof INTERNAL | { link: Reader<Argument> } | { otherwise: string })]

/**
 * A page whose code arrives when it is first opened, or ahead of that. `fetch` doesn't name the component's own type:
 * that depends on the table of pages, which would then depend on itself.
 */
export function page<Argument = undefined, Result = undefined>(
  fetch: () => Promise<object>,
  ...[rules]: NoInfer<RulesFor<Argument>>
): Route & PageContract<Argument, Result> {
  let ready: Component | null = null
  return {
    ...rules,
    get ready() {
      return ready
    },
    async load() {
      ready ??= markRaw(((await fetch()) as { default: Component }).default)
      return ready
    },
  }
}

/** A page whose code is part of the app's first script. */
export function builtIn(view: object): Route & PageContract<undefined, undefined> {
  const ready: Component = markRaw(view)
  return { ready, load: () => Promise.resolve(ready) }
}
