import { nth } from '../seed/vary.ts'

/** Each prize has as many lots as its `chance` says. */
export function pickByChance<Prize extends { readonly chance: number }>(among: readonly Prize[]): Prize {
  const lots = among.flatMap((prize) => Array<Prize>(prize.chance).fill(prize))
  return nth(lots, Math.floor(Math.random() * lots.length))
}
