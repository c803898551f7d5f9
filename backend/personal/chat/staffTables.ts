import { AgentState, ChatType, Party } from '../../../src/service/chat/chatMessage.ts'
import { refuse } from '../../base/endpoint.ts'
import type { Action, StaffTable } from '../../base/operator.ts'
import { type Account, accounts } from '../../base/people.ts'
import { momentAt } from '../../base/time.ts'
import { agentOf, agents, changeState, handOver, writeAs } from './agents.ts'
import { serviceGroup } from './groups.ts'
import { markRead } from './post.ts'
import { chatMessages, type StoredMessage } from './store.ts'

const STATES = new Map([
  [AgentState.online, '在线'],
  [AgentState.busy, '忙碌'],
  [AgentState.offline, '离线'],
])

const agentTable: StaffTable = {
  title: '客服',
  columns: ['客服', '状态'],
  rows: () =>
    agents.list().map((agent) => ({
      id: agent.id,
      cells: [agent.name, STATES.get(agent.state) ?? ''],
      actions: Object.fromEntries(
        [...STATES]
          .filter(([state]) => state !== agent.state)
          .map(([state, name]) => [`设为${name}`, () => changeState(agent, state)]),
      ),
    })),
}

const PREVIEWS: Partial<Record<ChatType, string>> = { [ChatType.picture]: '[图片]', [ChatType.product]: '[商品]' }

const previewOf = ({ type, content }: StoredMessage) => PREVIEWS[type] ?? content.slice(0, 24)

function rowOf(user: Account, asked: StoredMessage | undefined) {
  const agent = agentOf(user.id)
  const reply: Action = {
    asks: ['内容'],
    run(text = '') {
      if (asked) markRead(asked)
      writeAs(agent ?? agents.list()[0] ?? refuse('没有客服'), user.id, text)
    },
  }
  const others = agents.list({ state: AgentState.online }).filter(({ id }) => id !== agent?.id)
  const lastWords = asked ? [previewOf(asked), momentAt(asked.time)] : ['', '']
  return {
    id: user.id,
    cells: [user.nickname, user.phone, agent?.name ?? '机器人', ...lastWords],
    actions: {
      回复: reply,
      ...Object.fromEntries(others.map((other) => [`转给${other.name}`, () => handOver(user.id, other)])),
    },
  }
}

const chatTable: StaffTable = {
  title: '客服会话',
  columns: ['用户', '手机号', '接待', '最近的提问', '时间'],
  rows: () =>
    accounts.list().flatMap((user) => {
      const messages = chatMessages.list({ group: serviceGroup(user.id) })
      const asked = messages.findLast(({ from_type }) => from_type === Party.user)
      return messages.length > 0 ? rowOf(user, asked) : []
    }),
}

export const staffTables = [agentTable, chatTable]
