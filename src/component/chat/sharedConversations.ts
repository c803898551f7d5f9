import { type EffectScope, effectScope } from 'vue'
import { ToastUtil } from '@/app/feedback/ToastUtil'
import { endWithOwner } from '@/navigation/Reactive'
import { forApp } from '@/navigation/view'
import { reloadVisible } from '@/service/connection/changes'
import { personHere } from '@/service/connection/session'
import { until } from '@/util/async/wait'
import type { Conversation } from './Conversation'

/**
 * Pages of one conversation can lie over each other. They share it, and it ends with the last of them, once all that the
 * user has sent has arrived or failed. Returns the function by which a controller joins one, in a field.
 */
export function sharedConversations<Shared extends Conversation>() {
  const open = new Map<string, { conversation: Shared; scope: EffectScope; pages: number }>()

  function start(key: string, begin: () => Shared) {
    // What it loads doesn't end with its first page.
    const scope = effectScope(true)
    const conversation = forApp(begin, scope)
    const shared = { conversation, scope, pages: 0 }
    open.set(key, shared)
    void conversation.load()
    return shared
  }

  return (peer: string | number, begin: () => Shared): Shared => {
    const key = `${personHere()} ${peer}`
    const shared = open.get(key) ?? start(key, begin)
    const { conversation } = shared
    shared.pages++
    endWithOwner(async () => {
      if (--shared.pages > 0) return
      const { failures, isSending } = conversation
      if (isSending) await until(() => !conversation.isSending || !conversation.isSameUser)
      if (shared.pages > 0 || open.get(key) !== shared) return
      open.delete(key)
      // Who logs out leaves the rest unsent.
      const hasFailed = conversation.failures > failures || conversation.isSending
      conversation.end()
      shared.scope.stop()
      // The message itself is no longer on screen.
      if (hasFailed) ToastUtil.showToast('消息发送失败')
      // The list of conversations is in view again, with an older last letter.
      else if (isSending) reloadVisible()
    })
    return conversation
  }
}
