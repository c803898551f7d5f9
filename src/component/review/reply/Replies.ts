import { Pager } from '@/app/state/Pager'
import { Application } from '@/app/user/Application'
import { findViewerId } from '@/app/user/findViewerId'
import { Reactive } from '@/navigation/Reactive'
import type { ReviewReply } from '@/service/api/review'
import { writeComment } from '../../comment/writeComment'
import { deleteComment } from '../../moderation/deleteComment'
import { reviewKinds } from '../reviewKinds'
import { type ReviewKey, type ThreadName, threads } from '../threads'

/** The replies under one review, and what can be done with them. After each change they are loaded again. */
export class Replies extends Reactive {
  readonly list = new Pager((page) => threads[this.kind].replies(this.review, page))

  constructor(
    private readonly kind: ThreadName,
    private readonly review: ReviewKey,
  ) {
    super()
    void findViewerId()
  }

  get viewerId(): number {
    return Application.viewerId
  }

  get reported() {
    const { productId, commentId } = this.review
    const object_id = threads[this.kind].reportsUnderReview ? commentId : productId
    return { object: reviewKinds[this.kind].reportObject, object_id }
  }

  /** Answers one of the replies, or the review itself. */
  async answer(reply?: ReviewReply): Promise<void> {
    const send = (content: string) => threads[this.kind].reply(this.review, { content, ref_comment_id: reply?.id })
    const { productId, commentId } = this.review
    const about = [this.kind, productId, commentId, reply?.id].join(' ')
    if (await writeComment(about, send, '回复')) await this.list.pull()
  }

  async remove({ id = 0 }: ReviewReply): Promise<void> {
    const { remove } = reviewKinds[this.kind]
    if (remove && (await deleteComment(() => remove(id), '是否删除该条回复'))) await this.list.refetchIfStale()
  }
}
