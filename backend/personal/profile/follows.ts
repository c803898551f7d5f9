/*
 * Stores who follows whom as one record for each pair and answers questions about it from either
 * side. Lists of people rely on the order of the records, oldest first, which peopleOf turns
 * around.
 */
import { Relation } from '../../../src/service/model/kinds.ts'
import { ofAccount, onAccountDeletion } from '../../base/belongings.ts'
import type { Call } from '../../base/endpoint.ts'
import { type Account, accounts } from '../../base/people.ts'
import { toggle } from '../../base/toggle.ts'
import { followSeeds } from './seed/profiles.ts'

interface Follow {
  readonly id: number
  readonly user_id: number
  readonly followed_id: number
}

/**
 * The pairs are flattened before they are numbered, so that ids run on across all users instead of
 * starting at 1 for each.
 */
const follows = ofAccount<Follow>('follows', () =>
  followSeeds
    .flatMap(([user_id, followed]) => followed.map((followed_id) => ({ user_id, followed_id })))
    .map((follow, index) => ({ id: index + 1, ...follow })),
)

export const isFollowing = (user_id: number, followed_id: number) =>
  follows.first({ user_id, followed_id }) !== undefined

/**
 * Seen from the viewer: fan means that only the other one follows, following that only the viewer
 * does.
 */
export function relationTo(viewer_id: number, other_id: number): Relation {
  const isFollowed = isFollowing(other_id, viewer_id)
  if (isFollowing(viewer_id, other_id)) return isFollowed ? Relation.mutual : Relation.following
  return isFollowed ? Relation.fan : Relation.none
}

export const toggleFollow = (call: Call, followed_id: number): boolean =>
  toggle(call, follows, { user_id: call.account.id, followed_id })

/** The newest follow first, without people whose accounts are deleted or disabled. */
const peopleOf = (ids: number[]): Account[] =>
  ids
    .reverse()
    .flatMap((id) => accounts.find(id) ?? [])
    .filter(({ disabled }) => !disabled)

/**
 * The map makes a new array, which peopleOf may reverse in place.
 */
export const fansOf = (followed_id: number) => peopleOf(follows.list({ followed_id }).map(({ user_id }) => user_id))

export const followedBy = (user_id: number) => peopleOf(follows.list({ user_id }).map(({ followed_id }) => followed_id))

// Removes the follows that point to the deleted account. The lists would skip it anyway, but
// isFollowing looks only at the records and would still find them.
onAccountDeletion((followed_id) => {
  for (const follow of follows.list({ followed_id })) follows.remove(follow)
})
