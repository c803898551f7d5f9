import { InterestType } from '../../../src/service/model/kinds.ts'
import { mixMoods } from '../../base/mixMoods.ts'
import { areaIdOf } from '../destination/seed/areas.ts'
import { subjects, type Tour, tours } from './seed/tours.ts'

const tagNames = [...new Set(tours.flatMap(({ tags }) => tags))]

export const subjectIdsOf = (tour: Tour): number[] =>
  subjects.filter(({ title }) => tour.subjects.includes(title)).map(({ id }) => id)

export const tagsOf = ({ tags }: Tour) => tags.map((name) => ({ id: tagNames.indexOf(name) + 1, name }))

const idsOf: Record<number, (tour: Tour) => number[]> = {
  [InterestType.destination]: (tour) => [areaIdOf(tour)],
  [InterestType.subject]: subjectIdsOf,
  [InterestType.tag]: (tour) => tagsOf(tour).map(({ id }) => id),
}

/**
 * All tours that have a price, those first that meet the traveller's interests. "2_4_8, 1_12_6" asks for eight of subject 4,
 * then for six at destination 12.
 */
export function recommend(filter: string): Tour[] {
  const priced = tours.filter(({ price }) => price)
  const bySales = priced.toSorted((one, other) => other.sales - one.sales)
  const liked = filter.split(',').flatMap((interest) => {
    const [type = 0, id = 0, size = 0] = interest.split('_').map(Number)
    return bySales.filter((tour) => idsOf[type]?.(tour).includes(id)).slice(0, size)
  })
  const newestFirst = priced.toReversed()
  return mixMoods([...new Set([...liked, ...newestFirst])])
}
