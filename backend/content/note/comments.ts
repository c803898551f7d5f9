import type { CommentEntry } from '../../../src/service/api/note.ts'
import type * as api from '../../../src/service/MainService.ts'
import { MessageCategory } from '../../../src/service/model/kinds.ts'
import { hasBlocked } from '../../base/blocks.ts'
import { type AnswerTo, type Call, type Endpoints, refuse, type Whole } from '../../base/endpoint.ts'
import { type Account, cityOf, personOf } from '../../base/people.ts'
import { moment, newestFirst } from '../../base/time.ts'
import { tellAuthor } from '../../personal/message/reactions.ts'
import { type Comment, comments, type Kind } from './reactions.ts'

const LONGEST = 1000

const repliesTo = ({ id }: Comment) => comments.list({ parent_id: id })

function entryOf(comment: Comment, viewer: Account | undefined): Whole<CommentEntry> {
  const { id, content, created_at, city, user_id, ref_user_id } = comment
  return {
    id,
    content,
    created_at,
    city,
    user_id,
    user_info: personOf(user_id),
    is_black: !!viewer && hasBlocked(viewer.id, user_id),
    reply_num: repliesTo(comment).length,
    ref: ref_user_id ? personOf(ref_user_id) : null,
  }
}

const pageOf = ({ page, viewer }: Call, rows: Comment[]): AnswerTo<typeof api.strategyComments> =>
  page(rows, (row) => entryOf(row, viewer))

/** `answered`: the note, or the comment, whose author hears of it. */
function write(
  { account, text }: Call,
  place: Pick<Comment, 'kind' | 'item_id' | 'parent_id' | 'ref_user_id'>,
  answered: { user_id?: number; content?: string },
): void {
  const content = text('content', '').trim() || refuse('请输入评论内容')
  if (content.length > LONGEST) refuse('超出输入限制')
  comments.add({ ...place, user_id: account.id, content, city: cityOf(account.id), created_at: moment() })
  if (!answered.user_id) return
  const reply = place.parent_id ? { onComment: true, o_content: answered.content } : {}
  tellAuthor(answered.user_id, MessageCategory.comment, {
    actor_id: account.id,
    subject: place.kind,
    tid: place.item_id,
    content,
    ...reply,
  })
}

/** The comments of notes or of guides, below their path. `readable` refuses what the viewer can't see. */
export function commentEndpoints(
  kind: Kind,
  path: string,
  readable: (id: number, viewer: Account | undefined) => { id: number; user_id?: number },
): Endpoints {
  function commentOf({ number, viewer }: Call, match: Partial<Comment> = {}): Comment {
    const comment = comments.first({ id: number('id'), kind, ...match }) ?? refuse('该评论已删除')
    readable(comment.item_id, viewer)
    return comment
  }

  return {
    [`GET /${path}/comments`]: (call: Call) => {
      const item_id = readable(call.number('id'), call.viewer).id
      return pageOf(call, newestFirst(comments.list({ kind, item_id, parent_id: 0 })))
    },

    // A conversation is read from its beginning.
    [`GET /${path}/comment/replys`]: (call: Call) => pageOf(call, newestFirst(repliesTo(commentOf(call))).reverse()),

    [`POST /${path}/comment`]: (call: Call) => {
      const item = readable(call.number('id'), call.account)
      write(call, { kind, item_id: item.id, parent_id: 0, ref_user_id: 0 }, item)
    },

    [`POST /${path}/comment/reply`]: (call: Call) => {
      const parent = commentOf(call, { parent_id: 0 })
      const { id: parent_id, item_id } = parent
      const id = call.number('ref_comment_id', 0)
      const ref = id ? (comments.first({ id, parent_id }) ?? refuse('该回复已删除')) : undefined
      write(call, { kind, item_id, parent_id, ref_user_id: ref?.user_id ?? 0 }, ref ?? parent)
    },

    [`POST /${path}/comment/delete`]: (call: Call) => {
      const comment = commentOf(call)
      if (comment.user_id !== call.account.id) refuse('只能删除自己的评论')
      for (const row of [comment, ...repliesTo(comment)]) comments.remove(row)
    },
  }
}
