import { outlivesAccount } from '../../base/belongings.ts'
import { type Account, accounts } from '../../base/people.ts'
import { DAY, moment } from '../../base/time.ts'

export interface Invitation {
  readonly id: number
  /** Who invited. */
  readonly user_id: number
  /** The seeded friends have no account, and no orders but the one that they paid when they came. */
  readonly friend: { readonly id: number } | { readonly spent: number }
  readonly created_at: string
}

/** How many days ago the first account's friends came, and the yuan that they spent. */
const seededFriends = [
  [0, 0],
  [0, 418],
  [0, 0],
  [1, 668],
  [1, 0],
  [2, 0],
  [3, 298],
  [3, 0],
  [4, 0],
  [5, 1099],
  [5, 0],
  [6, 397],
  [9, 0],
  [12, 2680],
  [17, 0],
  [21, 0],
  [26, 528],
  [44, 1380],
] as const

export const invitations = outlivesAccount<Invitation>('invitations', () =>
  seededFriends.map(([daysAgo, spent], place) => ({
    id: place + 1,
    user_id: 1,
    friend: { spent },
    created_at: moment(-daysAgo * DAY),
  })),
)

/** A new account counts for its inviter; an unknown code or the own one is ignored. */
export function countInvited(newcomer: Account, inviteCode: number): void {
  if (inviteCode === newcomer.id || !accounts.find(inviteCode)) return
  invitations.add({ user_id: inviteCode, friend: { id: newcomer.id }, created_at: moment() })
}
