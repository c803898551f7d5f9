import { type ChatMessage, Party } from '../../../src/service/chat/chatMessage.ts'

/** The group of the letters between two users. */
export const letterGroup = (one: number, other: number) => `letters-${Math.min(one, other)}-${Math.max(one, other)}`

/** The robot and all agents share one group with a user. */
export const serviceGroup = (user_id: number) => `service-${user_id}`

export const isMember = (user_id: number, group: string) => group.split('-').slice(1).includes(String(user_id))

export type Between = Pick<ChatMessage, 'from_type' | 'from_id' | 'to_type' | 'to_id'>

export function groupOf({ from_type, from_id, to_type, to_id }: Between): string {
  if (from_type !== Party.user) return serviceGroup(to_id)
  return to_type === Party.user ? letterGroup(from_id, to_id) : serviceGroup(from_id)
}
