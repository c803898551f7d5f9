import type { ChatMessage } from '../../../src/service/chat/chatMessage.ts'
import { ofAccount, onAccountDeletion } from '../../base/belongings.ts'
import { collection } from '../../base/store.ts'
import { groupOf, isMember } from './groups.ts'
import { seedLetters } from './seed/letters.ts'

export type StoredMessage = Readonly<ChatMessage & { id: number; group: string }>

/** The letters, and what is said with customer service. Within a group a higher id is a later message. */
export const chatMessages = collection<StoredMessage>('chatMessages', () =>
  seedLetters().map((letter, index) => ({ ...letter, id: index + 1, group: groupOf(letter) })),
)

/** How a user has pinned or deleted a conversation; the other side isn't affected. */
interface Shelving {
  readonly id: number
  readonly user_id: number
  readonly group: string
  readonly isPinned: boolean
  /** The id of the last message that they have deleted. */
  readonly deletedUpTo: number
}

export const shelvings = ofAccount<Shelving>('chatShelvings')

interface Assignment {
  readonly id: number
  readonly user_id: number
  readonly agent_id: number
}

/** Which agent looks after whom. */
export const assignments = ofAccount<Assignment>('chatAssignments')

/** The messages of a user's conversations, without those that they have deleted; the oldest first. */
export function messagesOf(user_id: number, match: Partial<StoredMessage> = {}): StoredMessage[] {
  const deleted = new Map(shelvings.list({ user_id }).map(({ group, deletedUpTo }) => [group, deletedUpTo]))
  return chatMessages.list(match).filter(({ id, group }) => isMember(user_id, group) && id > (deleted.get(group) ?? 0))
}

/** When the last message was sent that a user has deleted, in milliseconds. */
export function deletedUntil(user_id: number, group: string): number {
  const { deletedUpTo = 0 } = shelvings.first({ user_id, group }) ?? {}
  return chatMessages.find(deletedUpTo)?.time ?? 0
}

export const describeMessage = ({ id: _id, group: _group, ...message }: StoredMessage): ChatMessage => message

onAccountDeletion((user_id) => {
  for (const message of chatMessages.list()) if (isMember(user_id, message.group)) chatMessages.remove(message)
})
