import { Pager } from '@/app/state/Pager'
import { Application } from '@/app/user/Application'
import { findViewerId } from '@/app/user/findViewerId'
import { writeComment } from '@/component/comment/writeComment'
import { deleteComment } from '@/component/moderation/deleteComment'
import { Reactive } from '@/navigation/Reactive'
import { useScope } from '@/navigation/visibility'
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

/**
 * How many replies a request asks for: a few while people unfold them, many once the user has added one, so that theirs
 * is among them.
 */
const [SHORT_PAGE, LONG_PAGE] = [5, 100]

/** The replies under one comment. */
interface Thread {
  readonly replies: Pager<CommentEntry>
  isExpanded: boolean
  pageSize: number
}

/** The comments under a note or a guide, and what can be done with them. */
export class Comments extends Reactive {
  readonly list = new Pager((page) => kinds[this.kind].list({ id: this.id, page }))
  /**
   * The replies by their comment's id. The rows can't hold them: a row that leaves the screen is built anew when it
   * comes back.
   */
  private readonly threads = new Map<number, Thread>()
  private readonly runInScope = useScope()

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

  /** The replies of a comment, if they are unfolded. */
  repliesOf({ id, reply_num }: CommentEntry): Pager<CommentEntry> | undefined {
    const thread = this.threads.get(id)
    return thread?.isExpanded && reply_num !== 0 ? thread.replies : undefined
  }

  async expand({ id }: CommentEntry): Promise<void> {
    const thread = this.threadOf(id)
    if (thread.replies.isLoading) return
    if (thread.replies.items.length === 0) await thread.replies.load()
    thread.isExpanded = true
  }

  collapse({ id }: CommentEntry): void {
    this.threadOf(id).isExpanded = false
  }

  async sendComment(): Promise<void> {
    const send = (content: string) => kinds[this.kind].write({ id: this.id, content })
    // The new comment comes first, so the list is loaded from its beginning.
    if (await writeComment(`${this.kind} ${this.id}`, send)) await this.list.pull()
  }

  /**
   * Lets the user write a reply. Then unfolds all replies of the comment, so that the new one is among them, and
   * returns it.
   */
  async sendReply({ id }: CommentEntry, answered?: CommentEntry): Promise<CommentEntry | undefined> {
    const ref = answered && { ref_comment_id: answered.id }
    const send = (content: string) => kinds[this.kind].reply({ id, content, ...ref })
    if (!(await writeComment([this.kind, this.id, id, answered?.id].join(' '), send, '回复'))) return undefined
    const thread = this.threadOf(id)
    thread.pageSize = LONG_PAGE
    await Promise.all([this.list.refetchIfStale(), thread.replies.load()])
    thread.isExpanded = true
    const own = thread.replies.items.filter(({ user_id }) => user_id === this.viewerId)
    // The user's newest reply has the highest id. Ids can be too long for a JavaScript number, so they are compared as
    // texts.
    return own.sort((one, other) => String(other.id).localeCompare(String(one.id), 'en', { numeric: true }))[0]
  }

  async removeComment({ id }: CommentEntry): Promise<void> {
    if (await deleteComment(() => kinds[this.kind].remove({ id }))) this.list.remove((comment) => comment.id === id)
  }

  async removeReply({ id }: CommentEntry): Promise<void> {
    if (await deleteComment(() => kinds[this.kind].remove({ id }))) await this.refetchIfStale()
  }

  /** Loads the comments and the unfolded replies again, without moving the list under the reader. */
  async refetchIfStale(): Promise<void> {
    const open = [...this.threads.values()].filter(({ isExpanded }) => isExpanded)
    await Promise.all([this.list, ...open.map(({ replies }) => replies)].map((list) => list.refetchIfStale()))
  }

  private threadOf(id: number): Thread {
    const known = this.threads.get(id)
    if (known) return known
    const load = (page: number) => kinds[this.kind].replies({ id, page, page_size: this.threadOf(id).pageSize })
    // The pager asks this while it is being created, when the thread isn't in `threads` yet.
    const isShown = () => this.threads.get(id)?.isExpanded === true
    const replies = this.runInScope(() => new Pager(load, { isShown }))
    this.threads.set(id, { replies, isExpanded: false, pageSize: SHORT_PAGE })
    return this.threadOf(id)
  }
}
