import type { ResolvedRoute } from '@/navigation/Navigator'
import { isLogin } from '@/service/connection/session'
import type { RouteRecord } from './page'
import { notFound, routes } from './routes'

const byName: Readonly<Record<string, RouteRecord>> = routes

/**
 * Finds the page of an address: the one whose name is the longest beginning of the path, so "/main/home" leads to "/main".
 * Throws when a link brings an argument that its page can't use.
 */
export function resolveRoute(address: string, argument: unknown, fromLink: boolean): ResolvedRoute {
  const [path = '', query] = address.split('?', 2)
  const match = longestMatch(path, fromLink)
  if (!match) return { name: '/notfound', source: notFound }
  const { name, route } = match
  if (route.redirectLinks && (fromLink || !argument)) return resolveRoute(route.redirectLinks, undefined, fromLink)
  // After the login people are where they were: the page that they asked for doesn't open by itself.
  if (route.requiresAuth && !isLogin()) return { name: '/login', source: routes['/login'], isLoginRedirect: true }
  return {
    name,
    source: route,
    argument: fromLink ? route.link?.(argument) : argument,
    query: Object.fromEntries(new URLSearchParams(query)),
  }
}

function longestMatch(path: string, fromLink: boolean) {
  const segments = path.split('/').filter(Boolean)
  for (let length = segments.length; length > 0; length--) {
    const name = `/${segments.slice(0, length).join('/')}`
    const route = byName[name]
    if (route && !(fromLink && route.internal)) return { name, route }
  }
  return undefined
}
