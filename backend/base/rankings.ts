import type { RankingPlace } from '../../src/service/api/tour.ts'
import type { RankedType } from '../../src/service/model/kinds.ts'
import type { Whole } from './endpoint.ts'
import { icon } from './icon.ts'
import type { PictureName } from './pictureNames.ts'

export interface Ranking {
  readonly id: number
  readonly type: RankedType
  readonly name: string
  readonly header: PictureName
  /** The products that it lists now, the best first. */
  ranked(): readonly { id: number }[]
}

/** How many items of a ranking get its badge. */
const BADGED_PLACES = 3

export const rankings: Ranking[] = []

type Row<Choice> = readonly [id: number, name: string, header: PictureName, choice: Choice]

/**
 * Adds the rankings of one type of product, in the order in which people see them. The `choice` in a ranking's row says
 * which products it is about, such as the tours of one subject. `ranked` lists these, the best first.
 */
export function addRankings<Choice>(
  type: RankedType,
  ranked: (choice: Choice) => readonly { id: number }[],
  rows: readonly Row<Choice>[],
): void {
  rankings.push(...rows.map(([id, name, header, choice]) => ({ id, type, name, header, ranked: () => ranked(choice) })))
}

/** The badges of a tour, a ride or a destination, the best one first. */
export function rankingPlaces(type: RankedType, id: number): Whole<RankingPlace>[] {
  return rankings
    .filter((ranking) => ranking.type === type)
    .map((ranking) => ({
      type,
      ranking_id: ranking.id,
      ranking_name: ranking.name,
      sort: ranking.ranked().findIndex((one) => one.id === id) + 1,
      icon: icon('trophy'),
    }))
    .filter(({ sort }) => sort >= 1 && sort <= BADGED_PLACES)
    .sort((one, other) => one.sort - other.sort)
}
