import { AgentState, ChatType, NoticeKind, Party, SmartKey } from '../../../src/service/chat/chatMessage.ts'
import type * as api from '../../../src/service/MainService.ts'
import { type AnswerTo, type Endpoints, refuse } from '../../base/endpoint.ts'
import { type Account, accounts } from '../../base/people.ts'
import { collection } from '../../base/store.ts'
import { later, tell } from './connections.ts'
import { serviceGroup } from './groups.ts'
import { type Draft, markRead, playReceiver, post, postText } from './post.ts'
import { answerOfAgent } from './seed/agents.ts'
import { SERVICE_PAGE } from './servicePage.ts'
import { assignments, chatMessages, type StoredMessage } from './store.ts'

export interface Agent {
  readonly id: number
  readonly name: string
  readonly state: AgentState
}

export const agents = collection<Agent>('agents', () => [
  { id: 1, name: '小汐', state: AgentState.online },
  { id: 2, name: '阿澜', state: AgentState.offline },
])

export const agentOf = (user_id: number): Agent | undefined =>
  agents.find(assignments.first({ user_id })?.agent_id ?? 0)

function assign(user_id: number, { id: agent_id }: Agent): void {
  const assignment = assignments.first({ user_id })
  if (!assignment) assignments.add({ user_id, agent_id })
  else if (assignment.agent_id !== agent_id) assignments.change(assignment, { agent_id })
}

export function handOver(user_id: number, agent: Agent): void {
  assign(user_id, agent)
  tell(user_id, 'new_admin', { admin_id: String(agent.id), admin_nickname: agent.name })
}

export function changeState(agent: Agent, state: AgentState): void {
  agents.change(agent, { state })
  for (const { user_id } of assignments.list({ agent_id: agent.id })) tell(user_id, 'lineStatus', { status: state })
  if (state !== AgentState.online) return
  for (const { id } of accounts.list()) if (questionLeftBy(id)) later(4000, () => answerWhatWasLeft(id))
}

const saysNobodyIsThere = ({ type, ext }: StoredMessage) =>
  type === ChatType.smart && (ext?.messageType === SmartKey.offline || ext?.messageType === SmartKey.busy)

/** The notice in a chat that an agent has taken over from the robot. */
export const saysWhoServes = ({ type, ext }: Pick<StoredMessage, 'type' | 'ext'>) =>
  type === ChatType.notice && ext?.messageType === NoticeKind.assigned

/**
 * The question of a user that an agent still has to answer, if there is one. They have put it to an agent, or to the robot,
 * and then got an agent or were told that none is there.
 */
function questionLeftBy(user_id: number): StoredMessage | undefined {
  const messages = chatMessages.list({ group: serviceGroup(user_id) })
  const open = messages.slice(messages.findLastIndex(({ from_type }) => from_type === Party.agent) + 1)
  const question = open.findLast(({ from_type, ext }) => from_type === Party.user && !ext?.isAutoSend)
  return question?.to_type === Party.agent || open.some((said) => saysNobodyIsThere(said) || saysWhoServes(said))
    ? question
    : undefined
}

export function answerWhatWasLeft(user_id: number): void {
  const [question, agent] = [questionLeftBy(user_id), findAgentFor(user_id)]
  if (!question || !agent) return
  markRead(question)
  writeAs(agent, user_id, answerOfAgent(question))
}

/** A user keeps their agent while that agent is available. */
function findAgentFor(user_id: number): Agent | undefined {
  const agent = [agentOf(user_id), ...agents.list()].find((one) => one?.state === AgentState.online)
  if (agent) assign(user_id, agent)
  return agent
}

export function writeAs({ id: from_id, name }: Agent, to_id: number, text: string): void {
  postText({ from_type: Party.agent, from_id, from_nickname: name, to_type: Party.user, to_id }, text)
}

/** An agent who is online reads the message and replies. One who is busy only reads it. */
export function sendToAgent(user: Account, draft: Draft): StoredMessage {
  const addressed = agents.find(draft.to_id) ?? refuse('该客服不存在')
  const message = post(draft)
  if (addressed.state === AgentState.offline) return message
  playReceiver(message, () => {
    const agent = agentOf(user.id)
    if (agent?.state === AgentState.online) writeAs(agent, user.id, answerOfAgent(message))
  })
  return message
}

export const endpoints: Endpoints = {
  'GET /customer/service': ({ origin }): AnswerTo<typeof api.getCustomer> => ({
    tel: '400-000-8899',
    net: '+66 2000 8899',
    url: origin + SERVICE_PAGE,
  }),

  'GET /consults/serviceId': ({ account }): AnswerTo<typeof api.getMyServiceId> => {
    const agent = findAgentFor(account.id)
    if (!agent) {
      const status = agents.first({ state: AgentState.busy })?.state ?? AgentState.offline
      return { status, service_id: null, service_name: null, group: null }
    }
    return { status: agent.state, service_id: agent.id, service_name: agent.name, group: serviceGroup(account.id) }
  },
}
