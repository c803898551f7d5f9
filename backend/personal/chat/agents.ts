import { AgentState, Party } from '../../../src/service/chat/consult.ts'
import type * as api from '../../../src/service/MainService.ts'
import { type AnswerTo, type Endpoints, refuse } from '../../base/endpoint.ts'
import type { Account } from '../../base/people.ts'
import { collection } from '../../base/store.ts'
import { serviceGroup } from './groups.ts'
import { tell } from './lines.ts'
import { type Draft, playReceiver, post, postText } from './post.ts'
import { answerOfAgent } from './seed/agents.ts'
import { SERVICE_PAGE } from './servicePage.ts'
import { assignments, type ChatMessage } from './store.ts'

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
}

export function writeAs({ id: from_id, name }: Agent, to_id: number, text: string): void {
  postText({ from_type: Party.agent, from_id, from_nickname: name, to_type: Party.user, to_id }, text)
}

/** A busy agent reads, but doesn't reply. */
export function sendToAgent(user: Account, draft: Draft): ChatMessage {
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

  // A user keeps their agent while that agent is available.
  'GET /consults/serviceId': ({ account }): AnswerTo<typeof api.getMyServiceId> => {
    const agent = [agentOf(account.id), ...agents.list()].find((one) => one?.state === AgentState.online)
    if (!agent) {
      const status = agents.first({ state: AgentState.busy })?.state ?? AgentState.offline
      return { status, service_id: null, service_name: null, group: null }
    }
    assign(account.id, agent)
    return { status: agent.state, service_id: agent.id, service_name: agent.name, group: serviceGroup(account.id) }
  },
}
