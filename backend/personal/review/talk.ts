import type { Paged } from '../../../src/service/api/common.ts'
import type { ProductReview, ReviewReply } from '../../../src/service/api/review.ts'
import { MessageCategory } from '../../../src/service/model/kinds.ts'
import { outlivesAccount } from '../../base/belongings.ts'
import { hasBlocked } from '../../base/blocks.ts'
import { type Call, refuse, type Whole } from '../../base/endpoint.ts'
import { type Account, cityOf, personOf } from '../../base/people.ts'
import { moment } from '../../base/time.ts'
import { toggle } from '../../base/toggle.ts'
import { type Reaction, tellAuthor } from '../message/reactions.ts'
import { type Reply, type Review, type ReviewedKind, replies, reviewRecord, reviews, reviewsOf } from './index.ts'
import './seed/notices.ts'

interface Like {
  readonly id: number
  readonly review_id: number
  readonly user_id: number
}

const likes = outlivesAccount<Like>('reviewLikes')

/** One endpoint deletes reviews and replies, so no reply goes out with an id that a review could have. */
const REPLY_IDS = 10_000_000
const LONGEST_REPLY = 1000

const isBlocked = (viewer: Account | undefined, author: number) => !!viewer && hasBlocked(viewer.id, author)

function talkedRecord(review: Review, viewer: Account | undefined): Whole<ProductReview> {
  const likers = likes.list({ review_id: review.id })
  const record = reviewRecord(review, viewer)
  return {
    ...record,
    user: record.user_info,
    city: cityOf(review.user_id),
    reply_num: replies.list({ review_id: review.id }).length,
    star_num: (review.likes ?? 0) + likers.length,
    is_star: likers.some(({ user_id }) => user_id === viewer?.id),
    // If the app showed that the viewer has blocked the author, it would tell who wrote an anonymous review.
    is_black: !review.anonymous && isBlocked(viewer, review.user_id),
  }
}

function replyRecord(
  { id, user_id, ref, content, created_at }: Reply,
  viewer: Account | undefined,
): Whole<ReviewReply> {
  return {
    id: REPLY_IDS + id,
    user_id,
    user_info: personOf(user_id),
    ref: ref ? { ...personOf(ref.user_id), content: ref.content } : null,
    content,
    created_at,
    city: cityOf(user_id),
    is_black: isBlocked(viewer, user_id),
  }
}

/** Tells an author of a reaction, except to the review of a destination: the app has no notices for these. */
function tell(
  author: number,
  category: MessageCategory.comment | MessageCategory.like,
  review: Review,
  reaction: Pick<Reaction, 'actor_id' | 'content' | 'o_content'>,
): void {
  const { kind: subject, product_id: tid, id: content_id } = review
  if (subject !== 'destination')
    tellAuthor(author, category, { ...reaction, subject, tid, content_id, onComment: true })
}

/** A review or a reply, by the id that the app knows it by. */
export const findWords = (id: number): Review | Reply | undefined =>
  id > REPLY_IDS ? replies.find(id - REPLY_IDS) : reviews.find(id)

/** What the review endpoints of all kinds of products have in common. Their paths and field names differ. */
export function reviewTalk(kind: ReviewedKind) {
  const findReview = (id: number) => reviews.first({ id, kind }) ?? refuse('该评论已删除')

  return {
    /** For the product's own page. */
    newest: ({ viewer }: Call, product_id: number, count = 3): Whole<ProductReview>[] =>
      reviewsOf({ kind, product_id })
        .slice(0, count)
        .map((review) => talkedRecord(review, viewer)),

    /** The newest first, or the best where `order_field` says so. */
    reviews({ viewer, page, text }: Call, product_id: number): Paged<Whole<ProductReview>> {
      const given = reviewsOf({ kind, product_id })
      if (text('order_field', '') === 'score') given.sort((one, other) => other.score - one.score)
      return page(given, (review) => talkedRecord(review, viewer))
    },

    /** The newest first. */
    replies({ viewer, page }: Call, review_id: number): Paged<Whole<ReviewReply>> {
      const given = replies.list({ review_id: findReview(review_id).id }).reverse()
      return page(given, (reply) => replyRecord(reply, viewer))
    },

    /** Reads `content` and `ref_comment_id`; that may be missing, or name the review itself. */
    reply({ account, number, text }: Call, review_id: number): void {
      const review = findReview(review_id)
      const content = text('content')
      if (content.length > LONGEST_REPLY) refuse('超出输入限制')
      const refId = number('ref_comment_id', review_id)
      const answered =
        refId === review_id
          ? undefined
          : (replies.first({ id: refId - REPLY_IDS, review_id }) ?? refuse('该回复已删除'))
      const ref = answered && { user_id: answered.user_id, content: answered.content }
      replies.add({ review_id, user_id: account.id, content, ref, created_at: moment() })
      const { user_id: author, content: o_content } = answered ?? review
      tell(author, MessageCategory.comment, review, { actor_id: account.id, content, o_content })
    },

    toggleLike(call: Call, review_id: number): void {
      const review = findReview(review_id)
      const actor_id = call.account.id
      const isNew = toggle(call, likes, { review_id, user_id: actor_id })
      if (isNew) tell(review.user_id, MessageCategory.like, review, { actor_id })
    },

    /** A review with its replies, or one reply. */
    remove({ account }: Call, id: number): void {
      const reply = id > REPLY_IDS ? (replies.find(id - REPLY_IDS) ?? refuse('该回复已删除')) : undefined
      const review = findReview(reply?.review_id ?? id)
      if ((reply ?? review).user_id !== account.id) refuse('只能删除自己的评论')
      for (const gone of reply ? [reply] : replies.list({ review_id: id })) replies.remove(gone)
      if (!reply) reviews.remove(review)
    },
  }
}
