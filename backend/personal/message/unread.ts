import { MessageCategory } from '../../../src/service/model/kinds.ts'
import { ofAccount } from '../../base/belongings.ts'
import type { Account } from '../../base/people.ts'
import { unreadFromService, unreadLetters } from '../chat/unread.ts'
import { messages } from './notify.ts'

/** The categories whose reminder somebody has switched off. */
export const muted = ofAccount<{ id: number; user_id: number; sub_type: MessageCategory }>('mutedMessages')

export const isReminded = ({ id: user_id }: Account, sub_type: MessageCategory) => !muted.first({ user_id, sub_type })

/** The unread notices that show as red dots. */
export const waitingFor = (account: Account) =>
  messages.list({ user_id: account.id, is_read: false }).filter(({ sub_type }) => isReminded(account, sub_type))

/** All that the message button counts. */
export const countUnread = (account: Account): number =>
  waitingFor(account).length +
  unreadFromService(account) +
  (isReminded(account, MessageCategory.letter) ? unreadLetters(account) : 0)
