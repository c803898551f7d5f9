import { Hono } from 'hono'
import { beforeEach, describe, expect, test } from 'vitest'
import { onDisk } from '../testing.ts'
import { answerTo } from './answers.ts'
import { forgetAccount } from './belongings.ts'
import { sendCode, useCode, validCodes } from './code.ts'
import { type Call, mount, refuse } from './endpoint.ts'
import { serveOperator } from './operator.ts'
import { openAccount, signIn } from './people.ts'
import { allOrNothing, closeStore, collection, whenSaved } from './store.ts'

const seed = [
  { id: 1, wallet: 10, points: 0 },
  { id: 2, wallet: 20, points: 0 },
]
const SPENT = '这次提交已失效，请重新提交'
let count = 0
let purses = collection('purses', () => seed)

beforeEach(() => {
  purses = collection(`purses${++count}`, () => seed)
})

function writeEverywhere(): void {
  purses.remove({ id: 1 })
  purses.change({ id: 2 }, { wallet: 0 })
  purses.add({ wallet: 5, points: 5 })
}

test('a change starts from the row as it is now', () => {
  const stale = { id: 1, wallet: 10, points: 0 }
  purses.change(stale, { wallet: 3 })
  purses.change(stale, { points: 7 })
  expect(purses.change(stale, ({ points }) => ({ points: points + 1 }))).toEqual({ id: 1, wallet: 3, points: 8 })
})

test('a seed that has thrown is tried again', () => {
  let isBroken = true
  const rows = collection('fragile', () => (isBroken ? refuse('没有这张图片') : seed))
  expect(() => rows.list()).toThrow('没有这张图片')
  isBroken = false
  expect(rows.list()).toEqual(seed)
})

test('a request refused half-way changes nothing', async () => {
  const server = new Hono()
  sendCode('13900000000', '提现')
  const code = validCodes().at(-1)?.code ?? 0
  const spend = () => {
    useCode('13900000000', '提现', code)
    writeEverywhere()
    refuse('余额不足')
  }
  mount(server, '', [{ 'POST /spend': spend }])
  const answer = await server.request('/spend', { method: 'POST' })
  expect(await answer.json()).toMatchObject({ message: '余额不足' })
  expect(purses.list()).toEqual(seed)
  closeStore()
  expect(purses.list()).toEqual(seed)
  expect(validCodes().map((sent) => sent.code)).toContain(code)
})

test('a text that no field would take is refused', async () => {
  const server = new Hono()
  const read = ({ text, list }: Call) => [text('name', ''), ...list('names')]
  mount(server, '', [{ 'POST /read': read }])
  const send = async (sent: object) =>
    (await server.request('/read', { method: 'POST', body: JSON.stringify(sent) })).json()
  const [longest, tooLong] = ['路'.repeat(2000), '路'.repeat(2001)]
  expect(await send({ name: longest })).toMatchObject({ data: [longest] })
  for (const sent of [{ name: tooLong }, { names: ['沐程', tooLong] }])
    expect(await send(sent)).toMatchObject({ message: '每处内容不能超过2000个字', data: null })
})

test.each([
  ['no proxy', {}, 'http://localhost:6824'],
  ['one that keeps the host', { proto: 'https' }, 'https://localhost:6824'],
  ['one with a name of its own', { proto: 'https', host: 'app.example:8443' }, 'https://app.example:8443'],
  ['two in a row', { proto: 'https, http', host: 'app.example, inner' }, 'https://app.example'],
  ['a host that is none', { proto: 'https', host: 'app.example/x?' }, 'http://localhost:6824'],
  ['another scheme', { proto: 'javascript' }, 'http://localhost:6824'],
])('behind %s the app is told where it found the back end', async (_, told, origin) => {
  const server = new Hono()
  mount(server, '', [{ 'GET /origin': (call) => call.origin }])
  const headers = Object.fromEntries(Object.entries(told).map(([name, value]) => [`x-forwarded-${name}`, value]))
  const answer = await server.request('http://localhost:6824/origin', { headers })
  expect(await answer.json()).toMatchObject({ data: origin })
})

describe('a request with a number', () => {
  const server = new Hono()
  const spend = ({ number }: Call) => {
    if (number('points') > 100) refuse('积分不足')
    const { points } = purses.change({ id: 1 }, ({ points }) => ({ points: points + number('points') }))
    return { points }
  }
  const enter = () => ({ token: `secret${purses.add({ wallet: 0, points: 0 }).id}` })
  const look = () => ({ points: points() })
  const leave = ({ account }: Call) => forgetAccount(account.id)
  const ask = ({ text, sender }: Call) => answerTo(text('number'), sender)
  const spending = { 'POST /spend': spend, 'GET /spend': spend, 'POST /earn': spend }
  mount(server, '', [{ ...spending, 'POST /enter': enter, 'POST /look': look, 'POST /leave': leave, 'POST /ask': ask }])

  async function send(endpoint: string, parameters: Record<string, number | string>, token = '') {
    const [method = '', path] = endpoint.split(' ')
    const query = new URLSearchParams(Object.entries(parameters).map(([key, value]) => [key, String(value)]))
    const answer = await (method === 'GET'
      ? server.request(`${path}?${query}`, { headers: { token } })
      : server.request(path ?? '', { method, headers: { token }, body: JSON.stringify(parameters) }))
    return answer.json()
  }
  const points = () => purses.find(1)?.points
  const answerOf = async (number: string) => (await send('POST /ask', { number })).data
  const logIn = () => signIn(openAccount({ nickname: '小满' }))
  let numbers = 0
  const newNumber = () => `number ${++numbers}`

  test.each(['GET /spend', 'POST /spend'])('%s does its work once, also after a restart', async (endpoint) => {
    const request_number = newNumber()
    const request = { points: 5, request_number }
    const [first, second] = await Promise.all([send(endpoint, request), send(endpoint, request)])
    closeStore()
    expect([second, await send(endpoint, request), await answerOf(request_number), points()]).toEqual([
      first,
      first,
      first,
      5,
    ])
    expect(first.data).toEqual({ points: 5 })
  })

  test('counts nothing any more once its sender was told that it never came', async () => {
    const request_number = newNumber()
    expect(await answerOf(request_number)).toBeNull()
    expect(await send('POST /spend', { points: 5, request_number })).toMatchObject({ message: SPENT, data: null })
    expect([await answerOf(request_number), points()]).toEqual([null, 0])
  })

  test('stands for nothing else, and is free after a refusal', async () => {
    const [request_number, token] = [newNumber(), logIn()]
    await send('POST /spend', { points: 500, request_number }, token)
    await send('POST /spend', { points: 5, request_number }, token)
    const others = [
      await send('POST /spend', { points: 6, request_number }, token),
      await send('POST /earn', { points: 5, request_number }, token),
      await send('POST /spend', { points: 5, request_number }, logIn()),
      await send('POST /spend', { points: 5, request_number }),
    ]
    expect(others.map(({ message }) => message)).toEqual([SPENT, SPENT, SPENT, '请先登录'])
    expect(points()).toBe(5)
  })

  test('keeps its answer whatever others send, until its account goes', async () => {
    const [request_number, token] = [newNumber(), logIn()]
    const first = await send('POST /spend', { points: 5, request_number }, token)
    for (let count = 0; count < 60; count++) {
      await send('POST /spend', { points: 1, request_number: newNumber() })
      await send('POST /look', { request_number: newNumber() }, token)
    }
    expect(await answerOf(request_number)).toEqual(first)
    const leaving = newNumber()
    await send('POST /leave', { request_number: leaving }, token)
    expect([await answerOf(request_number), await answerOf(leaving)]).toEqual([null, expect.anything()])
  })

  test('finds the token of a login, which is in no file', async () => {
    const request_number = newNumber()
    const first = await send('POST /enter', { request_number })
    expect(await answerOf(request_number)).toEqual(first)
    const stored = onDisk()
    for (const secret of [first.data.token, request_number]) expect(stored).not.toContain(secret)
  })
})

test('others hear of a change when it is in the file, and nothing of one that fails', () => {
  const heard: string[] = []
  const pay = (points: number) => {
    purses.add({ wallet: 5, points })
    whenSaved(() => heard.push(onDisk()))
    if (points < 0) refuse('积分不足')
  }
  allOrNothing(() => allOrNothing(() => pay(4711)))
  expect(() => allOrNothing(() => pay(-1))).toThrow('积分不足')
  expect(heard).toEqual([expect.stringContaining('4711')])
})

test.each([
  ['8', 303, 8],
  ['', 409, '请填写金额'],
  ['-1', 409, '金额不对'],
])('staff who type "%s" get the status %i', async (typed, status, outcome) => {
  const server = new Hono()
  const run = (amount: string) => {
    purses.change({ id: 1 }, { wallet: Number(amount) })
    if (Number(amount) < 0) refuse('金额不对')
  }
  const rows = () => [{ id: 1, cells: [], actions: { 改余额: { asks: ['金额'], run } } }]
  serveOperator(server, [{ title: '钱包', columns: [], rows }])
  const body = new URLSearchParams({ row: '1', action: '改余额', value: typed })
  const answer = await server.request('/operator', { method: 'POST', headers: { origin: 'http://localhost' }, body })
  expect(answer.status).toBe(status)
  expect(purses.find(1)?.wallet).toBe(typeof outcome === 'number' ? outcome : 10)
  if (typeof outcome === 'string') expect(await answer.text()).toContain(outcome)
})
