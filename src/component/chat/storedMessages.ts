import { toRaw } from 'vue'
import { preferences } from '@/platform/storage/preferences'
import type { ChatMessage } from '@/service/chat/chatMessage'
import { readList } from '@/util/json'

/** The messages in data of a server or the phone's storage; those without a mark are skipped. */
export function readMessages(list: unknown): ChatMessage[] {
  return (Array.isArray(list) ? list : [])
    .filter((message) => message?.mark)
    .map((message) => ({ ...message, type: Number(message.type), content: String(message.content ?? '') }))
}

export const storedMessages = (key: string) => readMessages(readList(preferences.getText(key) ?? '[]'))

const LETTER_KEY_PREFIX = 'sharedKey_user_'

/** The key of all letters with one person, also of those that other accounts on this phone have exchanged with them. */
export const letterKey = (peerId: number) => `${LETTER_KEY_PREFIX}${peerId}`

export const isLetterOf =
  (userId: number) =>
  ({ from_id, to_id }: ChatMessage): boolean =>
    from_id === userId || to_id === userId

/** Deletes an account's letters from this phone: all when the account is gone, or those with one person. */
export function deleteStoredLetters(userId: number, peerId?: number): void {
  const isTheirs = isLetterOf(userId)
  for (const key of peerId === undefined ? preferences.keys(LETTER_KEY_PREFIX) : [letterKey(peerId)]) {
    const others = storedMessages(key).filter((letter) => !isTheirs(letter))
    storeMessages(key, [], others)
    preferences.tellThisTab(key)
  }
}

/** `others` are letters of other accounts under the same key. If the phone lacks room, they stay, and the oldest `messages` go. */
export function storeMessages(key: string, messages: ChatMessage[], others: ChatMessage[] = []): void {
  const fits = (kept: ChatMessage[]) => preferences.set(key, JSON.stringify([...others, ...kept]))
  // Written through Vue's proxies, a long history would take several times as long.
  for (let kept = toRaw(messages).map(toRaw); kept.length > 0; kept = kept.slice(Math.ceil(kept.length / 4))) {
    if (fits(kept)) return
  }
  // The browser stores nothing at all. `preferences` still keeps them until the app ends.
  if (messages.length > 0 || others.length > 0) fits(messages)
  else preferences.remove(key)
}
