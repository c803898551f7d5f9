import { MessageCategory } from '../../../../src/service/model/kinds.ts'
import { fans } from '../../../base/crowd/fans.ts'
import { type NoticeSeed, seedNotices } from '../../../personal/message/notify.ts'
import { by } from '../../../personal/message/reactions.ts'
import { comments, type Kind } from '../reactions.ts'

/** No note has this id: the notices about it look as if it had been deleted since. */
const DELETED_NOTE = 99

/** Tells people of a seeded comment on their note or guide, or of a reply to their own comment. */
function commentOn(kind: Kind, item_id: number, content: string): NoticeSeed {
  const comment = comments.first({ kind, item_id, content })
  if (!comment) throw new Error(`Nobody has said "${content}"`)
  const answered = comments.find(comment.parent_id)
  const words = answered ? { content, onComment: true, o_content: answered.content } : { content }
  return [comment.created_at, by(comment.user_id, kind, item_id, words)]
}

seedNotices(MessageCategory.like, () => [
  [0.2, by(2, 'note', 19)],
  [3, by(4, 'note', 23)],
  [70, by(13, 'guide', 2, { onComment: true })],
  [82, by(10, 'note', DELETED_NOTE)],
  [130, by(1, 'note', 19)],
  ...fans.slice(0, 14).map(({ id }, place): NoticeSeed => [140 + place * 6, by(id, 'note', place % 3 ? 19 : 23)]),
])

seedNotices(MessageCategory.comment, () => [
  commentOn('note', 19, '人均大概多少呢'),
  commentOn('note', 23, '也太好看了，已经加进清单'),
  commentOn('note', 8, '懂的人来了'),
  commentOn('guide', 2, '咬嘴选小一号就不漏了'),
  [260, by(10, 'note', DELETED_NOTE, { content: '这家店现在还开着吗？' })],
])

seedNotices(MessageCategory.favourite, () => [
  [25, by(3, 'note', 23)],
  [60, by(2, 'note', 19)],
  [100, by(4, 'note', 23)],
  [170, by(9, 'note', 19)],
])
