import { MessageCategory } from '../../../../src/service/model/kinds.ts'
import { type NoticeSeed, seedNotices } from '../../message/notify.ts'
import { by, type Reaction } from '../../message/reactions.ts'
import { type ReviewedKind, replies, reviews } from '../index.ts'

type Product = Exclude<ReviewedKind, 'destination'>

/** A reaction to the first account's review of a product of that kind. */
function onReview(actor_id: number, kind: Product, words: Partial<Reaction> = {}) {
  const review = reviews.first({ kind, user_id: 1 })
  return by(actor_id, kind, review?.product_id ?? 1, { onComment: true, content_id: review?.id, ...words })
}

/**
 * A notice of the first reply to the first account's review of a product of that kind. Under reviews of tours and hotels
 * there are no replies: for them the arguments say who wrote what, and how many hours ago.
 */
function replyOn(kind: Product, hours = 0, actor_id = 1, said = ''): NoticeSeed {
  const review = reviews.first({ kind, user_id: 1 })
  const reply = replies.first({ review_id: review?.id })
  const words = { content: reply?.content ?? said, o_content: review?.content }
  return [reply?.created_at ?? hours, onReview(reply?.user_id ?? actor_id, kind, words)]
}

seedNotices(MessageCategory.like, () => [
  [7, onReview(9, 'ferry')],
  [20, onReview(11, 'transfer')],
  [41, onReview(6, 'tour')],
  [55, onReview(12, 'hotel')],
  [96, onReview(8, 'goods')],
  [110, onReview(7, 'visa')],
])

seedNotices(MessageCategory.comment, () => [
  replyOn('ferry'),
  replyOn('transfer'),
  replyOn('goods'),
  replyOn('visa'),
  replyOn('tour', 120, 11, '台阶大概有多少级？想带爸妈去'),
  replyOn('hotel', 150, 12, '亲子房要提前多久订？'),
])
