import { Pager } from '@/app/state/Pager'
import { Application } from '@/app/user/Application'
import { findViewerId } from '@/app/user/findViewerId'
import ReplySheet from '@/component/review/reply/ReplySheet.vue'
import { THREAD_NAMES, threads } from '@/component/review/threads'
import { Controller } from '@/navigation/controller'
import { navigator } from '@/navigation/Navigator'

/**
 * The reviews of one product or destination. Several kinds share this page, and the name by which it was opened tells
 * which one it is.
 */
export class ReviewListController extends Controller<'/ShipCommentList'> {
  readonly kind = THREAD_NAMES.find((name) => threads[name].page === this.entry.name) ?? 'ferry'
  readonly productId = this.entry.argument.id
  readonly childIndex = this.entry.argument.childIndex
  readonly write = threads[this.kind].write

  readonly reviews = new Pager((page) => threads[this.kind].reviews(this.productId, page))

  get viewerId(): number {
    return Application.viewerId
  }

  override onInit() {
    void findViewerId()
    void this.reviews.load()
  }

  showReplies(commentId: number): void {
    void navigator.sheet(ReplySheet, { kind: this.kind, productId: this.productId, commentId })
  }
}
