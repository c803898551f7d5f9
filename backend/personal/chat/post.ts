import { randomUUID } from 'node:crypto'
import { type ChatMessage, ChatType, Delivery, LONGEST_MESSAGE, Party } from '../../../src/service/chat/chatMessage.ts'
import { readText, refuse } from '../../base/endpoint.ts'
import { later, tell } from './connections.ts'
import { type Between, groupOf } from './groups.ts'
import { chatMessages, describeMessage, type StoredMessage } from './store.ts'

export const newMark = (): string => randomUUID()

export type Draft = Omit<ChatMessage, 'time' | 'status'>

export function keep(draft: Draft, status: Delivery): StoredMessage {
  const [mark, content] = [readText(draft.mark), readText(draft.content, LONGEST_MESSAGE)]
  return chatMessages.add({ ...draft, mark, content, group: groupOf(draft), time: Date.now(), status })
}

/** Stores a message, and delivers it to its receiver. */
export function post(draft: Draft): StoredMessage {
  const message = keep(draft, Delivery.sent)
  if (message.to_type === Party.user) tell(message.to_id, 'receiveMsg', describeMessage(message))
  return message
}

/** The stored message, if its sender sends it again; nobody else may use its mark. */
export function repeated(draft: Draft): StoredMessage | undefined {
  const known = chatMessages.first({ mark: draft.mark })
  const isSame =
    known?.group === groupOf(draft) && known.from_type === draft.from_type && known.from_id === draft.from_id
  return known && !isSame ? refuse('消息标识已被使用') : known
}

export function postText(between: Between & Pick<Draft, 'from_nickname'>, content: string): void {
  post({ ...between, mark: newMark(), type: ChatType.text, content })
}

export function markReceived({ id }: StoredMessage): void {
  const message = chatMessages.find(id)
  if (message?.status !== Delivery.sent) return
  chatMessages.change(message, { status: Delivery.delivered })
  if (message.from_type === Party.user) tell(message.from_id, 'service', { mark: message.mark })
}

/** Reading a message also marks all earlier ones as read, even those too old for the app to list. */
export function markRead({ id, group, from_type, from_id }: StoredMessage): void {
  const unread = chatMessages.list({ group, from_type }).filter((message) => {
    const isFromSameSide = from_type !== Party.user || message.from_id === from_id
    return isFromSameSide && message.id <= id && message.status !== Delivery.read
  })
  for (const message of unread) chatMessages.change(message, { status: Delivery.read })
  if (from_type === Party.user && unread.length > 0) tell(from_id, 'read', { marks: unread.map(({ mark }) => mark) })
}

export const isWithRobot = ({ from_type, to_type }: Between) => from_type === Party.robot || to_type === Party.robot

/** Plays the receiver of a message. Of several that follow each other closely, only the last one is answered. */
export function playReceiver(message: StoredMessage, answer: () => void): void {
  later(800, () => markReceived(message))
  later(2000, () => markRead(message))
  later(4000, () => {
    const last = chatMessages.list({ group: message.group }).findLast((said) => !isWithRobot(said))
    if (last?.id === message.id) answer()
  })
}
