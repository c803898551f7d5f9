import { watch } from 'vue'
import { Pager } from '@/app/state/Pager'
import { whenUserChanges } from '@/app/user/currentUser'
import { findViewerId } from '@/app/user/findViewerId'
import { writeComment } from '@/component/comment/writeComment'
import { deleteComment } from '@/component/moderation/deleteComment'
import { Reactive } from '@/navigation/Reactive'
import type { CommentEntry } from '@/service/api/social/note'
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
  readonly list = new Pager((page) => this.load(page))
  /** Something was written or deleted here. */
  isChanged = false
  viewerId = 0
  /** Not in the rows: those that leave the screen are built anew. */
  private readonly threads = new Map<number, Thread>()

  constructor(
    private readonly kind: CommentKind,
    private readonly id: number,
  ) {
    super()
    // Who logs in to answer finds their own words, and no more of those whom they have blocked.
    whenUserChanges(this.list.reload)
    watch([() => this.list.items, () => this.list.items.length], () => this.threads.clear(), { flush: 'sync' })
  }

  get reported() {
    return { object: kinds[this.kind].object, object_id: this.id }
  }

  /** The replies of a comment while they are unfolded. */
  repliesOf({ id }: CommentEntry): Pager<CommentEntry> | undefined {
    const thread = this.threads.get(id)
    return thread?.isExpanded ? thread.replies : undefined
  }

  async expand({ id }: CommentEntry): Promise<void> {
    if (!this.threads.has(id)) {
      this.threads.set(id, { replies: new Pager((page) => kinds[this.kind].replies({ id, page })), isExpanded: false })
    }
    const thread = this.threads.get(id)
    if (!thread || thread.replies.isLoading) return
    if (thread.replies.items.length === 0) await thread.replies.refresh()
    thread.isExpanded = true
  }

  collapse({ id }: CommentEntry): void {
    const thread = this.threads.get(id)
    if (thread) thread.isExpanded = false
  }

  async sendComment(): Promise<void> {
    const send = (content: string) => kinds[this.kind].write({ id: this.id, content })
    if (await writeComment(`${this.kind} ${this.id}`, send)) this.changed()
  }

  async sendReply({ id }: CommentEntry, answered?: CommentEntry): Promise<void> {
    const ref = answered && { ref_comment_id: answered.id }
    const send = (content: string) => kinds[this.kind].reply({ id, content, ...ref })
    if (await writeComment([this.kind, this.id, id, answered?.id].join(' '), send, '回复')) this.changed()
  }

  async removeComment({ id }: CommentEntry): Promise<void> {
    if (!(await deleteComment(() => kinds[this.kind].remove({ id })))) return
    this.isChanged = true
    this.list.remove((comment) => comment.id === id)
  }

  async removeReply({ id }: CommentEntry): Promise<void> {
    if (await deleteComment(() => kinds[this.kind].remove({ id }))) this.changed()
  }

  private changed(): void {
    this.isChanged = true
    void this.list.refresh()
  }

  private async load(page: number) {
    this.viewerId = await findViewerId()
    return kinds[this.kind].list({ id: this.id, page })
  }
}
