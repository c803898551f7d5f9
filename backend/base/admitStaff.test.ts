import { Hono } from 'hono'
import { expect, test, vi } from 'vitest'
import { admitStaff } from './admitStaff.ts'

vi.stubEnv('OPERATOR_KEY', '5ebcd9')

const server = new Hono()
server.use('/operator/*', admitStaff)
server.all('/operator', (context) => context.text('the codes'))

test.each<[string, string, RequestInit?]>([
  ['a browser without the key, also on this machine,', '/operator'],
  ['a button that is pressed without it', '/operator', { method: 'POST' }],
  ['an old key', '/operator', { headers: { cookie: 'operator_key_6824=2e9dbf' } }],
  ['an empty key', '/operator?key='],
])('%s is kept out', async (_, path, request) => {
  const answer = await server.request(`http://localhost:6824${path}`, request)
  expect(answer.status).toBe(403)
  expect(await answer.text()).not.toContain('the codes')
})

test('whoever has opened the address with the key gets in from then on', async () => {
  const first = await server.request('http://192.168.1.5:6824/operator?key=5ebcd9')
  expect([first.status, first.headers.get('location')]).toEqual([302, '/operator'])
  const [cookie = ''] = first.headers.get('set-cookie')?.split(';') ?? []
  const next = await server.request('http://192.168.1.5:6824/operator', { method: 'POST', headers: { cookie } })
  expect(next.status).toBe(200)
})
