import { Delivery, Party } from '../../../src/service/chat/chatMessage.ts'
import type { Account } from '../../base/people.ts'
import { markRead } from './post.ts'
import { messagesOf } from './store.ts'

type User = Pick<Account, 'id'>

const unreadFrom = (from_type: Party, { id }: User) =>
  messagesOf(id, { from_type, to_type: Party.user, to_id: id }).filter(({ status }) => status !== Delivery.read)

export const unreadLetters = (account: User) => unreadFrom(Party.user, account).length

export const unreadFromService = (account: User) => unreadFrom(Party.agent, account).length

/** Marking the last message includes the earlier ones. */
export function readAllFromService(account: User): void {
  const last = unreadFrom(Party.agent, account).at(-1)
  if (last) markRead(last)
}
