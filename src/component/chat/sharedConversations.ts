import { ToastUtil } from '@/app/feedback/ToastUtil'
import { endWithOwner } from '@/navigation/Reactive'
import { Delivery } from '@/service/chat/consult'
import { personHere } from '@/service/connection/session'
import { until } from '@/util/async/wait'
import type { Conversation } from './Conversation'

/**
 * Pages of one conversation can lie over each other. They share it, and it ends with the last of them, once the user's
 * last messages are sent. Returns the function by which a controller joins one, in a field.
 */
export function sharedConversations<Shared extends Pick<Conversation, 'load' | 'end' | 'sending' | 'isSameUser'>>() {
  const open = new Map<string, { conversation: Shared; pages: number }>()

  function start(key: string, conversation: Shared) {
    const shared = { conversation, pages: 0 }
    open.set(key, shared)
    void conversation.load()
    return shared
  }

  return (peer: string | number, begin: () => Shared): Shared => {
    const key = `${personHere()} ${peer}`
    const shared = open.get(key) ?? start(key, begin())
    const { conversation } = shared
    shared.pages++
    endWithOwner(async () => {
      if (--shared.pages > 0) return
      const { sending } = conversation
      if (sending.length > 0) await until(() => conversation.sending.length === 0 || !conversation.isSameUser)
      if (shared.pages > 0 || open.get(key) !== shared) return
      open.delete(key)
      conversation.end()
      // The message itself is no longer on screen.
      if (sending.some(({ status }) => status === Delivery.failed)) ToastUtil.showToast('消息发送失败')
    })
    return conversation
  }
}
