import type { Reactions } from '../../../src/service/api/note.ts'
import { FavouriteType } from '../../../src/service/model/kinds.ts'
import { outlivesAccount } from '../../base/belongings.ts'
import type { Call, Whole } from '../../base/endpoint.ts'
import { type Account, cityOf } from '../../base/people.ts'
import { seededRandom } from '../../base/seededRandom.ts'
import { HOUR, MINUTE, moment } from '../../base/time.ts'
import { toggle } from '../../base/toggle.ts'
import { favourites, isFavourite } from '../../personal/favourite/index.ts'
import { guides } from './seed/guides.ts'
import { ageOf, likedVideos, noteSeeds } from './seed/index.ts'
import { talksUnder } from './seed/talk.ts'

/** What people like, comment on and add to their favourites. */
export type Kind = 'note' | 'guide'

interface Like {
  readonly id: number
  readonly user_id: number
  readonly kind: Kind
  readonly item_id: number
}

export const likes = outlivesAccount<Like>('likes', () =>
  likedVideos.map((item_id, place) => ({ id: place + 1, user_id: 1, kind: 'note', item_id })),
)

export const toggleLike = (call: Call, kind: Kind, item_id: number): boolean =>
  toggle(call, likes, { user_id: call.account.id, kind, item_id })

export interface Comment {
  readonly id: number
  readonly kind: Kind
  readonly item_id: number
  /** The comment that it is a reply under; 0 for a comment. */
  readonly parent_id: number
  /** Whose reply it answers; 0 for nobody's. */
  readonly ref_user_id: number
  readonly user_id: number
  readonly content: string
  readonly city: string
  readonly created_at: string
}

const GUIDES_AGE = 30 * 24

function seedComments(): Comment[] {
  const rows: Comment[] = []
  const subjects = [
    ...noteSeeds.map((item) => ({ kind: 'note' as const, item, hours: ageOf(item) })),
    ...guides.map((item) => ({ kind: 'guide' as const, item, hours: GUIDES_AGE })),
  ]
  for (const { kind, item, hours } of subjects) {
    const add = (user_id: number, content: string, ago: number, parent_id = 0, ref_user_id = 0) => {
      const written = { user_id, content, city: cityOf(user_id), created_at: moment(-ago) }
      return rows.push({ id: rows.length + 1, kind, item_id: item.id, parent_id, ref_user_id, ...written })
    }
    const talks = talksUnder(kind, item)
    for (const [place, { author, text, replies = [] }] of talks.entries()) {
      const pause = seededRandom(rows.length, 'pause', 1000) / 1000
      const ago = HOUR + ((place + pause) / talks.length) * (hours - 1) * HOUR
      const id = add(author, text, ago)
      for (const [step, [writer, reply, answers]] of replies.entries()) {
        add(writer, reply, ago - (step + 1) * 6 * MINUTE, id, replies[answers ?? -1]?.[0])
      }
    }
  }
  return rows
}

export const comments = outlivesAccount<Comment>('comments', seedComments)

/** The share of an item's seeded likes that also count as favourites. */
const FAVOURITED = 0.3

export function reactionsTo(
  kind: Kind,
  item: { id: number; likes: number },
  viewer: Account | undefined,
): Whole<Reactions> {
  const [item_id, type] = [item.id, FavouriteType[kind]]
  const liked = likes.list({ kind, item_id })
  return {
    star_num: item.likes + liked.length,
    favorite_num: Math.floor(item.likes * FAVOURITED) + favourites.list({ type, item_id }).length,
    comment_num: comments.list({ item_id, kind }).length,
    is_star: liked.some(({ user_id }) => user_id === viewer?.id),
    is_favorite: isFavourite(viewer, type, item_id),
  }
}

/** Removes the reactions to something that was deleted. */
export function removeReactions(kind: Kind, item_id: number): void {
  for (const like of likes.list({ kind, item_id })) likes.remove(like)
  for (const comment of comments.list({ kind, item_id })) comments.remove(comment)
  for (const favourite of favourites.list({ type: FavouriteType[kind], item_id })) favourites.remove(favourite)
}
