import type { Destination } from '@/navigation/Navigator'
import { isLogin } from '@/service/connection/session'
import type { Route } from './page'
import { notFound, routes } from './routes'

const byName: Readonly<Record<string, Route>> = routes

/**
 * Finds the page of a name: the longest registered beginning of its path decides. Throws when a link brings an argument
 * that its page can't use.
 */
export function findRoute(name: string, argument: unknown, fromLink: boolean): Destination {
  const [path = '', query] = name.split('?', 2)
  const route = longestMatch(path, fromLink)
  if (!route) return { name: '/notfound', source: notFound }
  if (route.otherwise && (fromLink || !argument)) return findRoute(route.otherwise, undefined, fromLink)
  // What was asked for is not resumed after the login.
  if (route.guarded && !isLogin()) return { name: '/login', source: routes['/login'], isDetour: true }
  return {
    // However a link spells it, the stack must know its one shell.
    name: route === routes['/main'] ? '/main' : name,
    source: route,
    argument: fromLink ? route.link?.(argument) : argument,
    parameters: Object.fromEntries(new URLSearchParams(query)),
  }
}

function longestMatch(path: string, fromLink: boolean) {
  const segments = path.split('/').filter(Boolean)
  for (let length = segments.length; length > 0; length--) {
    const route = byName[`/${segments.slice(0, length).join('/')}`]
    if (route && !(fromLink && route.internal)) return route
  }
  return undefined
}
