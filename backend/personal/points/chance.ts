import { nth } from '../../base/seededRandom.ts'

// What two lotteries have in common: the one that is played for points, and the one on a campaign page.

/** How long after a draw its prize is revealed. */
const REVEAL_DELAY_MS = 1800
export const LISTED_WINNERS = 30

export const isTold = ({ drawn_at }: { readonly drawn_at: number }) => Date.now() - drawn_at >= REVEAL_DELAY_MS

/** Each prize has as many lots as its `chance` says. */
export function pickByChance<Prize extends { readonly chance: number }>(among: readonly Prize[]): Prize {
  const lots = among.flatMap((prize) => Array<Prize>(prize.chance).fill(prize))
  return nth(lots, Math.floor(Math.random() * lots.length))
}
