import { MessageCategory, NoticeSubject, ON_COMMENT } from '../../../src/service/model/kinds.ts'
import { hasBlocked } from '../../base/blocks.ts'
import { messages, notify } from './notify.ts'

/** What somebody did, and to what. */
export interface Reaction {
  readonly actor_id: number
  readonly subject: keyof typeof NoticeSubject
  readonly tid: number
  /** Whether it was to a comment on the subject, not to the subject itself. */
  readonly onComment?: boolean
  /** The id of the review, if it was to one. */
  readonly content_id?: number
  /** What was written, and the author's own words that it answers. */
  readonly content?: string
  readonly o_content?: string
}

type ReactionCategory = MessageCategory.comment | MessageCategory.like | MessageCategory.favourite

const wordingOf = ({ subject, onComment, ...rest }: Reaction) => ({
  ...rest,
  type: NoticeSubject[subject] + (onComment ? ON_COMMENT : 0),
})

/** What a user did, for the seeds. */
export const by = (actor_id: number, subject: Reaction['subject'], tid: number, more: Partial<Reaction> = {}) =>
  wordingOf({ actor_id, subject, tid, ...more })

/** Not about their own actions or those of blocked users, and only once about a repeated like. */
export function tellAuthor(user_id: number, sub_type: ReactionCategory, reaction: Reaction): void {
  if (user_id === reaction.actor_id || hasBlocked(user_id, reaction.actor_id)) return
  const wording = wordingOf(reaction)
  if (sub_type !== MessageCategory.comment && messages.first({ user_id, sub_type, ...wording })) return
  notify(user_id, sub_type, wording)
}
