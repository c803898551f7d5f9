import type { RankedItem } from '@/service/api/ranking'
import { RankedType } from '@/service/model/kinds'

/** Which crop of its picture each kind of product shows: large on the rankings' page, small on the home page. */
const crops = {
  large: { tour: 'w355_h176', ride: 'w99_h129', destination: 0 },
  small: { tour: 'w88_h75', ride: 'w82_h82', destination: 1 },
} as const

export function rankedPicture(
  type: number | undefined,
  item: RankedItem,
  size: keyof typeof crops,
): string | undefined {
  const { thumbnails, thumbnails_v2 } = item
  const crop = crops[size]
  const listed = Array.isArray(thumbnails) ? thumbnails.map((one) => (typeof one === 'string' ? one : one?.url)) : []
  const named = Array.isArray(thumbnails) ? undefined : thumbnails
  const pictures: Record<number, string | undefined> = {
    [RankedType.tour]: thumbnails_v2?.[crop.tour]?.url || listed[0],
    [RankedType.transfer]: named?.[crop.ride]?.url,
    [RankedType.ferry]: named?.[crop.ride]?.url,
    [RankedType.destination]: listed[crop.destination],
  }
  return pictures[type ?? 0]
}
