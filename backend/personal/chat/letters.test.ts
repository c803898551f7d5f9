/*
 * Plays letters between users from end to end: phones send events over their sockets, and the
 * tests compare what each phone was told with what the HTTP endpoints report. Only the timeout
 * functions are faked, so the delayed work of a played receiver runs when a test asks for it,
 * while promises and the clock go on as usual. Most people are newcomers with no letters yet;
 * tests that use seeded accounts depend on the seed's numbers.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { REFUSED } from '../../base/refusal.ts'
import { logIn } from '../../testing.ts'
import { consult } from './socket.ts'
import { chatAs, openSocket } from './testing.ts'

/**
 * Counts up across the tests and is never reset, so no two newcomers share a number; the first
 * gets 13900000001.
 */
let phones = 13_900_000_000
const newcomer = () => chatAs(String(++phones))
type App = Awaited<ReturnType<typeof logIn>>

const conversations = async (app: App) => (await app.get('/strategy/message/users?page=1&limit=20')).data
const groupWith = async (app: App, id: number) =>
  (await app.get(`/consults/getGroupId?to_type=1&to_id=${id}`)).data.group
const unread = async (app: App) => (await app.post('/v1/appQuery10s')).data.pri_num

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }))
afterEach(() => {
  // Comes before the real timers return, so that whatever it clears is cleared by the fake
  // clearTimeout that belongs to the fake setTimeout.
  consult.hangUp()
  vi.useRealTimers()
})

test('a connection needs a login', () => {
  expect(openSocket('guessed').isAdmitted).toBe(false)
})

test('a letter comes from the user of the connection, and only its two people have a say in it', async () => {
  const [anna, ben, eve] = [await newcomer(), await newcomer(), await newcomer()]
  // The draft claims to come from eve, yet ben must hear anna's id.
  const mark = anna.send(ben.id, '你好', { from_id: eve.id })
  expect(ben.heard('receiveMsg')).toMatchObject([{ mark, from_id: anna.id, content: '你好' }])
  expect(eve.heard('receiveMsg')).toEqual([])
  expect((await eve.get(`/consults/groupMsg?group=${await groupWith(anna, ben.id)}`)).message).toBe('无权查看该会话')
  expect((await eve.post('/consults/msgStatus', { marks: JSON.stringify([{ mark }]) })).data.total).toBe(0)

  // Neither the writer nor an outsider can mark the letter as read, so ben's count stays at 1.
  for (const other of [anna, eve]) other.emit('read', { marks: [{ mark }] })
  expect(await unread(ben)).toBe(1)
  ben.emit('service', { mark })
  ben.emit('read', { marks: [{ mark }] })
  // Too late to count: markReceived changes only letters that are still at "sent", so anna hears
  // no second "service".
  ben.emit('service', { mark })
  expect(anna.told.map(({ event }) => event).slice(2)).toEqual(['send', 'service', 'read'])
  expect(await unread(ben)).toBe(0)
})

test('every phone of the writer hears that a letter was sent', async () => {
  const [anna, ben] = [await newcomer(), await newcomer()]
  const other = openSocket(anna.token)
  const mark = anna.send(ben.id, '你好')
  expect([anna, other].map((phone) => phone.heard('send'))).toMatchObject([[{ mark }], [{ mark }]])
})

test('letters stay unread when all notices are read', async () => {
  const [anna, ben] = [await newcomer(), await newcomer()]
  anna.send(ben.id, '你好')
  await ben.post('/msg/all_read')
  expect(await unread(ben)).toBe(1)
})

test('a letter that is sent twice arrives once, and nobody can take over its mark', async () => {
  const [anna, ben] = [await newcomer(), await newcomer()]
  const mark = anna.send(ben.id, '你好')
  // The same mark from the same sender in the same group is a repeat. Ben's letter below shares
  // the mark and the group but not the sender, so it is refused.
  anna.send(ben.id, '你好', { mark })
  ben.send(anna.id, '冒名', { mark })
  expect([ben.heard('receiveMsg').length, anna.heard('receiveMsg').length]).toEqual([1, 0])
})

// The first two rows fail on the receiver's privacy setting and the third on the disabled flag.
// Account 2 takes letters in another test, so in the last row only the type can cause the refusal.
test.each([
  ['somebody who takes no letters', 5, {}],
  ['a stranger who takes only those of fans and friends', 7, {}],
  ['a disabled account', 15, {}],
  ['anybody, posing as a notice', 2, { type: 5 }],
])('a letter to %s is refused', async (_, id, more) => {
  const anna = await newcomer()
  anna.send(id, '你好', more)
  expect([anna.heard('send').length, anna.heard('validationError').length]).toEqual([0, 1])
  // Conversations are derived from stored letters, so a total of 0 shows that nothing was kept.
  expect((await conversations(anna)).total).toBe(0)
})

test('a refusal sends back no nested list, which could be too deep to be written', async () => {
  const anna = await newcomer()
  anna.emit('send', { mark: [[['x']]] })
  expect(anna.told.at(-1)).toEqual({ event: 'validationError', code: REFUSED, message: '不支持这种消息', data: {} })
})

test('who is blocked gets no letter through', async () => {
  const [anna, ben] = [await newcomer(), await newcomer()]
  await ben.post('/blacklist/add', { user_id: anna.id })
  anna.send(ben.id, '在吗')
  expect(ben.heard('receiveMsg')).toEqual([])
})

test('a seeded user reads two letters and answers once', async () => {
  const anna = await newcomer()
  const marks = [anna.send(2, '你好'), anna.send(2, '请教一下')]
  // Both letters are marked read in turn. When the first one's answer is due, it is no longer the
  // last of its group, so only the second is answered.
  vi.runAllTimers()
  expect(anna.heard('read').flatMap(({ marks }) => marks)).toEqual(marks)
  expect(anna.heard('receiveMsg')).toMatchObject([{ from_id: 2 }])
})

test('pinning and deleting a conversation affects one side, until the next letter', async () => {
  const [me, peer] = [await logIn(), await chatAs('13800138003')]
  const { list, total } = await conversations(me)
  // The seed gives this account 23 conversations, of which a page holds 20, and three unread
  // letters: two from account 2 and one from account 4.
  expect([list.length, total, await unread(me)]).toEqual([20, 23, 3])

  await me.post('/strategy/message/top-private', { uid: peer.id, top_type: 'top' })
  expect((await conversations(me)).list[0]).toMatchObject({ id: peer.id, is_top: 1, unread: 1 })
  await me.post('/strategy/message/del-private', { uid: peer.id })
  // The deleted conversation takes its one unread letter out of the count as well.
  expect([(await conversations(me)).total, await unread(me)]).toEqual([22, 2])
  expect((await conversations(peer)).list).toMatchObject([{ id: 1, is_top: 0 }])

  // The new letter brings the conversation back for the side that deleted it, but without anything
  // from before the deletion.
  peer.send(1, '还在吗')
  const history = await me.get(`/consults/groupMsg?group=${await groupWith(me, peer.id)}`)
  expect(history.data.list).toMatchObject([{ content: '还在吗' }])
})
