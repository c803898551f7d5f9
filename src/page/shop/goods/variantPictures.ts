import { variantText } from '@/booking/variant'
import type { Goods } from '@/service/api/shop'

export interface CaptionedPicture {
  readonly url: string
  readonly caption: string
}

/** What the viewer shows, and the address of the picture that it begins with. */
export interface CaptionedPictures {
  readonly pictures: readonly CaptionedPicture[]
  readonly url: string
}

export const picturesVariants = ({ image_location }: Goods) => (image_location ?? 0) === 0

export const pictureGroupOf = ({ format_ids, image_location }: Goods) =>
  format_ids?.find(({ id }) => id === image_location)

/** The goods' own picture, then those of the variants, or of the one group that has pictures, such as the colours. */
export function variantPictures(goods: Goods): CaptionedPicture[] {
  const group = pictureGroupOf(goods)
  const others = picturesVariants(goods)
    ? goods.format_info?.map((variant) => ({ url: variant.image ?? '', caption: variantText(variant) }))
    : group?.images?.map((url, place) => ({ url, caption: `${group.name ?? ''}:${group.stats?.[place]?.name ?? ''}` }))
  return [{ url: goods.image ?? '', caption: '' }, ...(others ?? [])]
}
