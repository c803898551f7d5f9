import type { DestinationCard } from '../../../src/service/api/destination.ts'
import { refuse, type Whole } from '../../base/endpoint.ts'
import type { StaffTable } from '../../base/operator.ts'
import { photo, picture } from '../../base/picture.ts'
import { collection } from '../../base/store.ts'
import { averageScore, reviewsOf, seedReviews } from '../../personal/review/index.ts'
import { type Area, areas } from './seed/areas.ts'
import { seededAreaReviews } from './seed/reviews.ts'

const CROP_HEIGHTS = [undefined, 450, 600]

seedReviews('destination', seededAreaReviews)

const withdrawn = collection<{ id: number; area_id: number }>('areasWithdrawn')

/** The destinations that the staff hasn't withdrawn, the most visited first. */
export const openAreas = (): Area[] =>
  areas.filter(({ id }) => !withdrawn.first({ area_id: id })).sort((one, other) => other.visitors - one.visitors)

export const openArea = (id: number): Area | undefined => openAreas().find((area) => area.id === id)

export const findArea = (id: number): Area => openArea(id) ?? refuse('该地区已下架')

export function areaCard({ id, name, english, tag, visitors, introduce, pictures }: Area): Whole<DestinationCard> {
  const given = reviewsOf({ kind: 'destination', product_id: id })
  const score = averageScore(given)
  return {
    id,
    name,
    name_en: english,
    tag_name: tag,
    play_total: visitors,
    introduce,
    thumbnails: CROP_HEIGHTS.map((height) => ({ url: picture(pictures[0], height) })),
    covers: pictures.map(photo),
    score,
    star_rating: Math.round(score * 2) / 2,
    comment_num: given.length,
  }
}

export const staffTable: StaffTable = {
  title: '目的地',
  columns: ['编号', '国家', '名称', '状态'],
  rows: () =>
    areas.map(({ id, country, name }) => {
      const taken = withdrawn.first({ area_id: id })
      return {
        id,
        cells: [id, country, name, taken ? '已下架' : '展示中'],
        actions: {
          [taken ? '上架' : '下架']: () => (taken ? withdrawn.remove(taken) : withdrawn.add({ area_id: id })),
        },
      }
    }),
}
