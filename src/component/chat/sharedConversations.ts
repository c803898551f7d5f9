import { endWithOwner } from '@/navigation/Reactive'
import { getUserToken } from '@/service/connection/session'
import type { Conversation } from './Conversation'

/**
 * Pages of one conversation can lie over each other. They share it, and it ends with the last of them. Answers the
 * function by which a controller joins one, in a field.
 */
export function sharedConversations<Shared extends Pick<Conversation, 'load' | 'end'>>() {
  const open = new Map<string, { conversation: Shared; pages: number }>()

  return (peer: string | number, begin: () => Shared): Shared => {
    const key = `${getUserToken()} ${peer}`
    const shared = open.get(key) ?? { conversation: begin(), pages: 0 }
    open.set(key, shared)
    if (++shared.pages === 1) void shared.conversation.load()
    endWithOwner(() => {
      if (--shared.pages > 0) return
      open.delete(key)
      shared.conversation.end()
    })
    return shared.conversation
  }
}
