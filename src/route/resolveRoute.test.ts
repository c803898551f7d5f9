import { afterEach, expect, test } from 'vitest'
import { session } from '@/service/connection/session'
import { resolveRoute } from './resolveRoute'
import { notFound } from './routes'

afterEach(() => {
  session.token = ''
})

/** The name of the page that a link opens. A screen that ferries and transfers share tells by it which to show. */
const nameOf = (link: string) => resolveRoute(link, '12', true).name

test.each([
  ['packageInfo', '/packageInfo', '/packageInfo'],
  ['//setting//about/', '/setting/about', '/setting/about'],
  ['/main/home', '/main', '/main'],
  ['home/transfer/list', '/home/transfer', '/home/transfer'],
  ['/msg/', '/login', '/msg'],
  ['/order/packageRating', '/login', '/reserve/orderList'],
  ['/home/hotel/list', '/login', '/home/hotel'],
  ['/home/hotel/search', '/login', '/home/hotel'],
  ['/home/details', '/login', '/home/hotel'],
])('%s opens %s for a visitor and %s after the login', (link, forVisitor, forUser) => {
  expect(nameOf(link)).toBe(forVisitor)
  session.token = 'any'
  expect(nameOf(link)).toBe(forUser)
})

test.each(['/', '/me/nothing', '/PackageInfo', '/OnlyHtmlStringPage'])('a link to %s finds no page', (link) => {
  expect(resolveRoute(link, '12', true)).toMatchObject({ name: '/notfound', source: notFound })
})

test('what stands behind "?" reaches the page, but not the login page in its place', () => {
  expect(resolveRoute('/typeInfo?name=海岛', undefined, false).query).toEqual({ name: '海岛' })
  const { query, argument } = resolveRoute('/me/wallet?tab=1', 5, false)
  expect([query, argument]).toEqual([undefined, undefined])
})

test.each([
  ['/packageInfo', '123', 123],
  ['/packageInfo', '-0x1F', -31],
  ['/home/morePlay', undefined, undefined],
  ['/home/rankMain', { type: '2', other: 1 }, { type: 2 }],
  ['/search', 'needs none', undefined],
])('a link to %s with %j opens it with %j', (name, brought, argument) => {
  expect(resolveRoute(name, brought, true).argument).toStrictEqual(argument)
})

test.each([
  ['/packageInfo', undefined],
  ['/packageInfo', '12 Apostel'],
  ['/packageInfo', [1]],
  ['/home/rankMain', '3'],
  ['/home/new_ship/info', { id: 1.5, promotion_type: 1 }],
])('a link to %s with %j opens nothing', (name, brought) => {
  expect(() => resolveRoute(name, brought, true)).toThrow()
})
