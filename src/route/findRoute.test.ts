import { afterEach, expect, test } from 'vitest'
import { session } from '@/service/session'
import { findRoute } from './findRoute'
import { notFound, routes } from './routes'

afterEach(() => {
  session.token = ''
})

/** The row of the table that a link opens. */
function rowOf(link: string): string | undefined {
  const { source } = findRoute(link, true)
  return Object.keys(routes).find((name) => routes[name] === source)
}

test.each([
  ['packageInfo', '/packageInfo', '/packageInfo'],
  ['//setting//about/', '/setting/about', '/setting/about'],
  ['/main/home', '/main', '/main'],
  ['/msg/', '/login', '/msg'],
  ['/home/hotel/list', '/login', '/home/hotel'],
  ['/home/hotel/search', '/home/hotel/search', '/home/hotel/search'],
])('%s opens %s for a visitor and %s after the login', (link, forVisitor, forUser) => {
  expect(rowOf(link)).toBe(forVisitor)
  session.token = 'any'
  expect(rowOf(link)).toBe(forUser)
})

test.each(['/', '/me/nothing', '/PackageInfo', '/OnlyHtmlStringPage'])('a link to %s finds no page', (link) => {
  expect(findRoute(link, true)).toMatchObject({ name: '/notfound', source: notFound })
})

test('what stands behind "?" reaches the page, but not the login page in its place', () => {
  expect(findRoute('/typeInfo?name=海岛', false).parameters).toEqual({ name: '海岛' })
  const { parameters, takesArgument } = findRoute('/me/wallet?tab=1', false)
  expect([parameters, takesArgument]).toEqual([{}, false])
})
