/*
 * Sends letters between users, and lists, pins and deletes their conversations. A letter is
 * checked against the receiver's account and settings before it is posted; a seeded receiver whom
 * nobody is logged in as then reads and answers it after a delay. Conversations themselves are not
 * stored: each listing is worked out from the letters, and a shelving per user and group holds
 * only the pin and how far that side has deleted.
 */
import type { LetterUser } from '../../../src/service/api/message.ts'
import { ChatType, Delivery, Party } from '../../../src/service/chat/chatMessage.ts'
import type * as api from '../../../src/service/MainService.ts'
import { hasBlocked } from '../../base/blocks.ts'
import { type AnswerTo, type Endpoints, refuse, type Whole } from '../../base/endpoint.ts'
import { type Account, accounts } from '../../base/people.ts'
import { isSeeded } from '../../base/store.ts'
import { momentAt } from '../../base/time.ts'
import { relationTo } from '../profile/follows.ts'
import { isOpenTo, profileOf } from '../profile/privacy.ts'
import { isOnline } from './connections.ts'
import { letterGroup } from './groups.ts'
import { type Draft, playReceiver, post, postText } from './post.ts'
import { answerToLetter } from './seed/letters.ts'
import { chatMessages, messagesOf, type StoredMessage, shelvings } from './store.ts'

/** The seeded account that people log in with. The other seeded ones answer letters by themselves. */
const FIRST_TRAVELLER = 1

/**
 * The receiver's blocks and settings decide, not the sender's, so swapping the arguments asks a
 * different question.
 */
const mayWrite = (sender: Account, receiver: Account) =>
  !hasBlocked(receiver.id, sender.id) && isOpenTo(receiver.id, 'who_status', sender)

/**
 * All refusals come before the letter is posted, so a refused one leaves no trace. The draft's
 * from_id is stored as given: the caller must have set it to the sender's id.
 */
export function sendLetter(sender: Account, draft: Draft): StoredMessage {
  const receiver = accounts.find(draft.to_id)
  if (!receiver || receiver.disabled || receiver.id === sender.id) refuse('该用户不存在或已注销')
  if (!mayWrite(sender, receiver)) refuse('由于用户隐私设置，暂时无法发送消息')
  const letter = post(draft)
  if (isSeeded(receiver) && receiver.id !== FIRST_TRAVELLER && !isOnline(receiver.id)) {
    // The permission is asked for when the answer is due, with the roles swapped: a writer who has
    // blocked the receiver in the meantime gets none.
    playReceiver(letter, () => mayWrite(receiver, sender) && answer(letter, receiver))
  }
  return letter
}

function answer(letter: StoredMessage, { id: from_id, nickname }: Account): void {
  // Counts what the answerer has already said in this group, which picks the next reply. The reply
  // goes out through postText and not sendLetter, so it never sets off an answer in turn.
  const said = chatMessages.list({ group: letter.group, from_id }).length
  postText(
    { from_type: Party.user, from_id, from_nickname: nickname, to_type: Party.user, to_id: letter.from_id },
    answerToLetter(letter, said),
  )
}

/** The pinned ones first, then by their last letter. */
function conversationsOf(account: Account): Whole<LetterUser>[] {
  const letters = messagesOf(account.id, { from_type: Party.user, to_type: Party.user })
  // A later letter replaces an earlier one of its group, so this needs messagesOf to list the
  // oldest first, as does at(-1) in openConversation.
  const lastOnes = new Map(letters.map((letter) => [letter.group, letter]))
  // Sorting is stable, so the second sort moves pinned conversations up and keeps the order by
  // time within both parts. Those whose other account is gone drop out in between.
  return [...lastOnes.values()]
    .sort((one, other) => other.time - one.time)
    .flatMap((last) => describeConversation(account, last, letters) ?? [])
    .sort((one, other) => other.is_top - one.is_top)
}

function describeConversation({ id: user_id }: Account, last: StoredMessage, letters: StoredMessage[]) {
  const other = accounts.find(last.from_id === user_id ? last.to_id : last.from_id)
  if (!other) return undefined
  const { id, nickname, avatar } = other
  return {
    id,
    nickname,
    avatar,
    time: momentAt(last.time),
    text: last.type === ChatType.product ? '[商品]' : last.content,
    unread: letters.filter(({ from_id, status }) => from_id === id && status !== Delivery.read).length,
    is_top: Number(shelvings.first({ user_id, group: last.group })?.isPinned ?? false),
    is_follow: relationTo(user_id, id),
    who_status: profileOf(id).who_status,
  }
}

function openConversation({ id: user_id }: Account, other_id: number) {
  const group = letterGroup(user_id, other_id)
  const last = messagesOf(user_id, { group }).at(-1) ?? refuse('会话不存在')
  // The shelving is created at the first pin or deletion; until then a conversation counts as not
  // pinned.
  const shelving =
    shelvings.first({ user_id, group }) ?? shelvings.add({ user_id, group, isPinned: false, deletedUpTo: 0 })
  return { last, shelving }
}

export const endpoints: Endpoints = {
  'GET /strategy/message/users': ({ account, page }): AnswerTo<typeof api.getLetterUsers> => {
    const { result, total } = page(conversationsOf(account))
    return { list: result, total }
  },

  'POST /strategy/message/top-private': ({ account, number, text }) => {
    shelvings.change(openConversation(account, number('uid')).shelving, { isPinned: text('top_type') === 'top' })
  },

  'POST /strategy/message/del-private': ({ account, number }) => {
    const { shelving, last } = openConversation(account, number('uid'))
    // No letter is removed, since the other side still has them. Letters after this id bring the
    // conversation back, unpinned.
    shelvings.change(shelving, { isPinned: false, deletedUpTo: last.id })
  },
}
