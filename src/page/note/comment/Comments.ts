import { Pager } from '@/app/state/Pager'
import { Application } from '@/app/user/Application'
import { findViewerId } from '@/app/user/findViewerId'
import { writeComment } from '@/component/comment/writeComment'
import { deleteComment } from '@/component/moderation/deleteComment'
import { Reactive } from '@/navigation/Reactive'
import { useOwner } from '@/navigation/view'
import type { CommentEntry } from '@/service/api/note'
import * as MainService from '@/service/MainService'
import { ReportObject } from '@/service/model/kinds'

const kinds = {
  note: {
    list: (parameters: { id: number; page: number }) => MainService.strategyComments({ ...parameters, page_size: 100 }),
    replies: MainService.strategyReplyList,
    write: MainService.strategyComment,
    reply: MainService.strategyCommentReply,
    remove: MainService.strategyCommentDel,
    object: ReportObject.note,
  },
  guide: {
    list: MainService.guidComments,
    replies: MainService.guideReplyList,
    write: MainService.guideComment,
    reply: MainService.guideCommentReply,
    remove: MainService.guideCommentDel,
    object: ReportObject.guide,
  },
}

export type CommentKind = keyof typeof kinds

/** The replies under one comment. */
interface Thread {
  readonly replies: Pager<CommentEntry>
  isExpanded: boolean
}

/** The comments under a note or a guide, and what can be done with them. */
export class Comments extends Reactive {
  readonly list = new Pager((page) => kinds[this.kind].list({ id: this.id, page }))
  /** Not in the rows: those that leave the screen are built anew. */
  private threads = new WeakMap<CommentEntry, Thread>()
  private readonly owned = useOwner()

  constructor(
    private readonly kind: CommentKind,
    private readonly id: number,
  ) {
    super()
    void findViewerId()
  }

  get viewerId(): number {
    return Application.viewerId
  }

  get reported() {
    return { object: kinds[this.kind].object, object_id: this.id }
  }

  /** The replies of a comment while they are unfolded. */
  repliesOf(comment: CommentEntry): Pager<CommentEntry> | undefined {
    const thread = this.threads.get(comment)
    return thread?.isExpanded ? thread.replies : undefined
  }

  async expand(comment: CommentEntry): Promise<void> {
    const load = (page: number) => kinds[this.kind].replies({ id: comment.id, page })
    if (!this.threads.has(comment)) {
      const isShown = () => this.repliesOf(comment) !== undefined
      this.threads.set(comment, { replies: this.owned(() => new Pager(load, { isShown })), isExpanded: false })
    }
    const thread = this.threads.get(comment)
    if (!thread || thread.replies.isLoading) return
    if (thread.replies.items.length === 0) await thread.replies.refresh()
    thread.isExpanded = true
  }

  collapse(comment: CommentEntry): void {
    const thread = this.threads.get(comment)
    if (thread) thread.isExpanded = false
  }

  async sendComment(): Promise<void> {
    const send = (content: string) => kinds[this.kind].write({ id: this.id, content })
    if (!(await writeComment(`${this.kind} ${this.id}`, send))) return
    // It stands above all others.
    await this.list.pull()
    this.threads = new WeakMap()
  }

  async sendReply({ id }: CommentEntry, answered?: CommentEntry): Promise<void> {
    const ref = answered && { ref_comment_id: answered.id }
    const send = (content: string) => kinds[this.kind].reply({ id, content, ...ref })
    if (await writeComment([this.kind, this.id, id, answered?.id].join(' '), send, '回复')) await this.reload()
  }

  async removeComment({ id }: CommentEntry): Promise<void> {
    if (!(await deleteComment(() => kinds[this.kind].remove({ id })))) return
    this.threads = new WeakMap()
    this.list.remove((comment) => comment.id === id)
  }

  async removeReply({ id }: CommentEntry): Promise<void> {
    if (await deleteComment(() => kinds[this.kind].remove({ id }))) await this.reload()
  }

  /** Shows all comments folded again, in the place where the reader is. */
  async reload(): Promise<void> {
    await this.list.renewal.catchUp()
    this.threads = new WeakMap()
  }
}
