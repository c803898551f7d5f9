import { findViewerId } from '@/app/findViewerId'
import { Pager } from '@/app/Pager'
import { ToastUtil } from '@/app/ToastUtil'
import { navigator } from '@/navigation/Navigator'
import { Reactive } from '@/navigation/Reactive'
import type { ReviewReply } from '@/service/api/review'
import { SUCCESS } from '@/service/BaseModel'
import * as MainService from '@/service/MainService'
import CommentInput from '../../form/CommentInput.vue'
import { deleteComment } from '../deleteComment'
import { families } from '../families'
import ReportSheet from '../ReportSheet.vue'
import { type ReviewKey, type ThreadName, threads } from '../threads'
import { unblockUser } from '../unblockUser'

export const authorOf = ({ user_info, user_id }: ReviewReply): number => user_info?.id ?? user_id ?? 0

/** The replies under one review, and what can be done with them. After each change they are loaded again. */
export class Replies extends Reactive {
  readonly list = new Pager(async (page) => {
    this.viewerId = await findViewerId()
    return threads[this.family].replies(this.review, page)
  })

  private viewerId = 0

  constructor(
    private readonly family: ThreadName,
    private readonly review: ReviewKey,
  ) {
    super()
  }

  isOwn(reply: ReviewReply): boolean {
    return this.viewerId !== 0 && authorOf(reply) === this.viewerId
  }

  /** Answers one of the replies, or the review itself. */
  async answer(reply?: ReviewReply): Promise<void> {
    if (!MainService.isLogin()) return void navigator.open('/login')
    const content = await navigator.sheet(CommentInput)
    if (!content) return
    const answer = await threads[this.family].reply(this.review, { content, ref_comment_id: reply?.id })
    ToastUtil.showToast(answer.code === SUCCESS ? '回复成功' : answer.message || '回复失败')
    if (answer.code === SUCCESS) await this.list.pull()
  }

  async remove({ id = 0 }: ReviewReply): Promise<void> {
    const { remove } = families[this.family]
    if (remove && (await deleteComment(() => remove(id), '是否删除该条回复'))) await this.list.refresh()
  }

  async offerMore(reply: ReviewReply): Promise<void> {
    const userId = authorOf(reply)
    const reportData = {
      cover_user_id: userId,
      object: families[this.family].reportObject,
      object_id: this.review.productId,
      commen_id: reply.id ?? 0,
    }
    if (await navigator.sheet(ReportSheet, { userId, showBlacklist: true, reportData })) await this.list.refresh()
  }

  async unblock(reply: ReviewReply): Promise<void> {
    if (await unblockUser(authorOf(reply))) await this.list.refresh()
  }
}
