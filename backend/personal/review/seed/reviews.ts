import { authorAt, nth, seededRandom } from '../../../base/seededRandom.ts'
import type { ReviewSeed } from '../index.ts'

export type Exchange = readonly [question: string, answer: string]

interface Reviewed {
  readonly id: number
  readonly isReviewed: boolean
  readonly photos: readonly string[]
  /** What its reviews say, by turns. */
  readonly praise: readonly string[]
}

const SCORES = [5, 5, 4.5, 5, 4, 5, 4.5]
/** Where the first account's reviews stand: by a product's place in its list, the place among the product's reviews. */
const OWN_PLACES: Partial<Record<number, number>> = { 0: 4, 2: 1, 4: 0 }

/** Questions from others, each answered by the review's author. */
function repliesUnder(
  exchanges: readonly Exchange[],
  author: number,
  count: number,
  start: number,
): ReviewSeed['replies'] {
  return Array.from({ length: count }, (_, turn) => {
    const round = Math.floor(turn / 2)
    const [question, answer] = nth(exchanges, start + round)
    const asked = { user_id: authorAt(author - 1 + (round % 11)), content: question }
    return turn % 2 ? { user_id: author, content: answer, ref: asked } : asked
  })
}

/** The first product has more reviews than a page holds, and one of them has more replies than a page holds. */
export const reviewsSaying = (products: readonly Reviewed[], exchanges: readonly Exchange[]): ReviewSeed[] =>
  products.flatMap(({ id, isReviewed, photos, praise }, rank) =>
    Array.from({ length: isReviewed ? (rank ? 2 + seededRandom(id, 'reviews', 7) : 23) : 0 }, (_, place) => {
      const user_id = place === OWN_PLACES[rank] ? 1 : authorAt(id * 5 + place * 7)
      return {
        product_id: id,
        user_id,
        anonymous: place % 6 === 3,
        score: nth(SCORES, seededRandom(id + place * 200, 'score', SCORES.length)),
        content: nth(praise, rank * 3 + place),
        assets: photos.slice(place % 2, nth([3, 0, 1, 0, 0], place)),
        daysAgo: 1 + (id % 4) + place * 6,
        likes: seededRandom(id + place * 200, 'likes', 30),
        replies: repliesUnder(exchanges, user_id, !rank && place === 2 ? 52 : nth([2, 0, 4, 1], place), id + place),
      }
    }),
  )
