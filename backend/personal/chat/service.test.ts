/*
 * Plays a user's chat with the robot and with agents, including what an operator does to agents
 * and their conversations. Messages with the robot are saved by request, those to agents go over
 * the socket, and both show up in the same history. Agents answer after delays, so tests run the
 * faked timers before they look at the replies. The agents are shared by all tests, which is why
 * their states are put back after each one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { operate } from '../../testing.ts'
import { newMark } from './post.ts'
import { consult } from './socket.ts'
import { chatAs } from './testing.ts'
import { unreadFromService } from './unread.ts'

let phones = 13_900_000_000
const newcomer = () => chatAs(String(++phones))
type User = Awaited<ReturnType<typeof newcomer>>

const TO_AGENT = { to_type: 2 }

async function history(user: User) {
  // The group is asked for with the robot as the other side, yet it also holds the messages to
  // agents.
  const { group } = (await user.get('/consults/getGroupId?to_type=3&to_id=1')).data
  return (await user.get(`/consults/groupMsg?group=${group}`)).data.list
}

function save(user: User, more: Record<string, string>) {
  // By default a text from the user to the robot. The status is sent along but never read: the
  // server stores these messages as read.
  const message = { mark: newMark(), type: '1', content: '你好', status: '-1', from_type: '1', ...more }
  return user.get(`/consults/saveMessage?${new URLSearchParams(message)}`)
}

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }))
afterEach(async () => {
  consult.hangUp()
  vi.useRealTimers()
  // Agent 1 online and agent 2 offline is what the tests start from; a state left behind would
  // change which events the next one sees.
  await operate('客服', 1, '设为在线')
  await operate('客服', 2, '设为离线')
})

test("what the robot says is kept as read in the user's own group, with its extras as they were", async () => {
  const [anna, ben] = [await newcomer(), await newcomer()]
  const extras = { 'ext[isRobotMessage]': 'true', 'ext[isRichText]': 'false', 'ext[id]': '7', 'ext[title]': '12306' }
  // The request names ben as the receiver, but the message must land in anna's group. The title
  // 12306 has to stay a text, while the id becomes a number.
  await save(anna, { from_type: '3', to_id: String(ben.id), ...extras })
  expect(await history(anna)).toMatchObject([
    { status: 3, to_id: anna.id, ext: { isRobotMessage: true, isRichText: false, id: 7, title: '12306' } },
  ])
  expect(await history(ben)).toEqual([])
  expect((await save(anna, { from_type: '2' })).message).toBe('只能保存与机器人的消息')
})

test("only one's own messages with the robot can be deleted", async () => {
  const [anna, eve] = [await newcomer(), await newcomer()]
  await save(anna, {})
  anna.send(1, '人工', TO_AGENT)
  // Names both messages, the one to the robot and the one to the agent. Eve's request removes
  // neither, and anna's only the first.
  const marks = JSON.stringify(await history(anna))
  await eve.post('/consults/deleteMessage', { marks })
  expect(await history(anna)).toHaveLength(2)
  await anna.post('/consults/deleteMessage', { marks })
  expect(await history(anna)).toMatchObject([{ content: '人工' }])
})

// An online agent reads and answers, a busy one only reads, and with an offline one the message
// stays at "sent". In the last two cases the user is told the state first.
test.each([
  ['在线', 1, ['send', 'service', 'read', 'receiveMsg']],
  ['忙碌', 3, ['lineStatus', 'send', 'service', 'read']],
  ['离线', 2, ['lineStatus', 'send']],
])('an agent who is %s has the status %d, and a message brings %j', async (state, status, events) => {
  const anna = await newcomer()
  const { service_id } = (await anna.get('/consults/serviceId')).data
  await operate('客服', service_id, `设为${state}`)
  anna.send(service_id, '几点来接？', TO_AGENT)
  // The robot speaks after the question, yet an online agent still answers it: playReceiver leaves
  // out messages with the robot when it looks for the last one.
  await save(anna, { from_type: '3' })
  vi.runAllTimers()
  expect(anna.told.map(({ event }) => event).slice(2)).toEqual(events)
  expect((await anna.get('/consults/serviceId')).data.status).toBe(status)
})

test('an agent who takes over from the robot answers what it was asked', async () => {
  const [anna, ben] = [await newcomer(), await newcomer()]
  await save(anna, { content: '发票怎么开？' })
  // Both users get the same message from the robot, but ben has asked nothing, so there is nothing
  // to answer for him.
  for (const user of [anna, ben]) await save(user, { from_type: '3', type: '5', 'ext[messageType]': '1' })
  vi.runAllTimers()
  expect(anna.heard('receiveMsg')).toMatchObject([{ from_type: 2, content: expect.stringContaining('行程结束后') }])
  expect(ben.heard('receiveMsg')).toEqual([])
})

test('an agent who comes answers what was left for one, and nothing else', async () => {
  const [anna, ben, eve] = [await newcomer(), await newcomer(), await newcomer()]
  // Only anna has both a question of her own and this message after it. Ben's question was sent
  // automatically, and eve's is not followed by the message, so neither may get an answer.
  const absence = { from_type: '3', type: '4', 'ext[messageType]': '4' }
  await save(anna, { content: '发票怎么开？' })
  await save(anna, absence)
  await save(ben, { 'ext[isAutoSend]': 'true' })
  await save(ben, absence)
  await save(eve, {})
  // Agent 1 is online at the start, and so has to leave first in order to come back.
  await operate('客服', 1, '设为离线')
  await operate('客服', 1, '设为在线')
  vi.runAllTimers()
  expect(anna.heard('receiveMsg')).toMatchObject([{ from_type: 2, content: expect.stringContaining('行程结束后') }])
  expect([ben, eve].map((user) => user.heard('receiveMsg'))).toEqual([[], []])
})

test('a new agent’s messages stay unread until the user reads them', async () => {
  const anna = await newcomer()
  await anna.get('/consults/serviceId')
  await save(anna, {})
  await operate('客服', 2, '设为在线')
  await operate('客服会话', anna.id, '转给阿澜')
  // Written by the operator, this arrives without any timer being run.
  await operate('客服会话', anna.id, '回复', '我来接手')
  expect(anna.heard('new_admin')).toEqual([{ admin_id: '2', admin_nickname: '阿澜' }])
  expect(anna.heard('receiveMsg')).toMatchObject([{ from_type: 2, from_nickname: '阿澜', content: '我来接手' }])
  expect((await anna.get('/consults/serviceId')).data.service_name).toBe('阿澜')

  expect(unreadFromService(anna)).toBe(1)
  // The received messages serve as marks as they are, since each carries its own mark.
  anna.emit('read', { marks: anna.heard('receiveMsg') })
  expect(unreadFromService(anna)).toBe(0)
})
