import { Delivery, Party } from '../../src/service/chat/consult.ts'
import type { Account } from '../base/people.ts'
import { messagesOf } from './store.ts'

type User = Pick<Account, 'id'>

const countUnread = ({ id }: User, from_type: Party) =>
  messagesOf(id, { from_type, to_type: Party.user, to_id: id }).filter(({ status }) => status !== Delivery.read).length

export const unreadLetters = (account: User) => countUnread(account, Party.user)

export const unreadFromService = (account: User) => countUnread(account, Party.agent)
