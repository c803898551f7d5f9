import { ofAccount } from './belongings.ts'
import { nuisances } from './crowd/nuisances.ts'

interface Block {
  readonly id: number
  readonly user_id: number
  readonly blocked_id: number
}

/** Who doesn't want to hear from whom. */
export const blocks = ofAccount<Block>('blocks', () =>
  nuisances.toReversed().map(({ id }, index) => ({ id: index + 1, user_id: 1, blocked_id: id })),
)

export const hasBlocked = (user_id: number, blocked_id: number) => blocks.first({ user_id, blocked_id }) !== undefined
