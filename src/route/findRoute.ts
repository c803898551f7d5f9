import type { Destination } from '@/navigation/Navigator'
import { isLogin } from '@/service/session'
import { notFound, routes } from './routes'

const LOGIN = '/login'

/** Finds the page of a name: the longest registered beginning of its path decides. */
export function findRoute(name: string, fromLink: boolean): Destination {
  const [path = '', query] = name.split('?', 2)
  const route = longestMatch(path, fromLink)
  if (!route) return { name: '/notfound', parameters: {}, takesArgument: true, source: notFound }
  if (route.guarded && !isLogin()) {
    // What was asked for is not resumed after the login.
    return { ...findRoute(LOGIN, false), takesArgument: false }
  }
  return { name, parameters: Object.fromEntries(new URLSearchParams(query)), takesArgument: true, source: route }
}

function longestMatch(path: string, fromLink: boolean) {
  const segments = path.split('/').filter(Boolean)
  for (let length = segments.length; length > 0; length--) {
    const route = routes[`/${segments.slice(0, length).join('/')}`]
    if (route && !(fromLink && route.internal)) return route
  }
  return undefined
}
