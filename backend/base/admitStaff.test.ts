import { Hono } from 'hono'
import { expect, test, vi } from 'vitest'
import { admitStaff } from './admitStaff.ts'

vi.stubEnv('OPERATOR_KEY', '5ebcd9')

const server = new Hono()
server.use('/operator/*', admitStaff)
server.all('/operator', (context) => context.text('the codes'))

interface Visit {
  from?: string
  to?: string
  host?: string
  path?: string
  method?: string
  headers?: Record<string, string>
}

function visit({ from, to, host = 'localhost:5173', path = '/operator', method = 'GET', headers = {} }: Visit) {
  const incoming = { headers, socket: { remoteAddress: from, localAddress: to } }
  return server.request(`http://${host}${path}`, { method, headers }, { incoming })
}

test.each<[string, Visit]>([
  ['localhost', { from: '::1', to: '::1' }],
  ['an IPv4 address in the clothes of IPv6', { from: '::ffff:127.0.0.1', to: '::ffff:127.0.0.1', host: '127.0.0.1' }],
  ['its address in the network', { from: '192.168.1.5', to: '192.168.1.5', host: '192.168.1.5:5173' }],
  ['an IPv6 address', { from: 'fd00::2', to: 'fd00::2', host: '[fd00::2]:5173' }],
])('this machine needs no key at %s', async (_, way) => {
  expect((await visit(way)).status).toBe(200)
})

const phone = { from: '::ffff:192.168.1.7', to: '::ffff:192.168.1.5', host: '192.168.1.5:5173' }

test.each<[string, Visit]>([
  ['a phone', phone],
  ['a phone that presses a button', { ...phone, method: 'POST' }],
  ['a phone that pretends to be here', { ...phone, host: 'localhost' }],
  ['a phone with an old key', { ...phone, headers: { cookie: 'operator_key=2e9dbf' } }],
  ['a phone without any key', { ...phone, path: '/operator?key=' }],
  ['whoever has hung up already', { method: 'POST' }],
  ['a name that leads here', { from: '127.0.0.1', to: '127.0.0.1', host: 'mucheng.example' }],
  ['a proxy on this machine', { from: '::1', to: '::1', headers: { 'x-forwarded-for': '192.168.1.7' } }],
])('%s is kept out', async (_, way) => {
  const answer = await visit(way)
  expect(answer.status).toBe(403)
  expect(await answer.text()).not.toContain('the codes')
})

test('a phone that has opened the address with the key gets in from then on', async () => {
  const first = await visit({ ...phone, path: '/operator?key=5ebcd9' })
  expect([first.status, first.headers.get('location')]).toEqual([302, '/operator'])
  const [cookie = ''] = first.headers.get('set-cookie')?.split(';') ?? []
  expect((await visit({ ...phone, method: 'POST', headers: { cookie } })).status).toBe(200)
})
