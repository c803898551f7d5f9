import type { Pastel } from '../../../base/icon.ts'
import type { PictureName, VideoName } from '../../../base/pictureNames.ts'

export const categories = {
  snacks: { id: 1, name: '岛上零食', icon: 'mango', pastel: 'yellow' },
  diving: { id: 2, name: '潜水装备', icon: 'diving-mask', pastel: 'aqua' },
  sun: { id: 3, name: '防晒穿搭', icon: 'womans-hat', pastel: 'coral' },
  care: { id: 4, name: '香氛护理', icon: 'lotion-bottle', pastel: 'violet' },
  gifts: { id: 5, name: '伴手礼', icon: 'wrapped-gift', pastel: 'green' },
  travel: { id: 6, name: '出行必备', icon: 'luggage', pastel: 'blue' },
  bedding: { id: 7, name: '乳胶寝具', icon: 'bed', pastel: 'pink' },
} satisfies Record<string, { id: number; name: string; icon: string; pastel: Pastel }>

/** Its name, the yuan that it costs more, and its own picture. */
type ValuePlan = string | readonly [name: string, extra: number, picture?: PictureName]

export type GroupPlan = readonly [id: number, name: string, ...values: ValuePlan[]]

export interface GoodsPlan {
  readonly name: string
  readonly about: string
  /** The first shows the goods, the others the places where they come from or are used. */
  readonly pictures: readonly [PictureName, ...PictureName[]]
  readonly video?: VideoName
  readonly shelves: readonly (keyof typeof categories)[]
  /** The price of the plainest variant; `off` is what every variant is reduced by. */
  readonly price: number
  readonly off?: number
  /** Without buyers it has no reviews either. */
  readonly sales: number
  readonly groups: readonly GroupPlan[]
  /** The `id` of the group whose values have pictures, or 0 if each variant has one. Otherwise all show the goods' own. */
  readonly image_location?: number
  /** Variants by the names of their values, joined by "/": how many are left, or `null` where it isn't sold. */
  readonly stock?: Readonly<Record<string, number | null>>
  readonly withoutGuarantees?: true
  readonly withoutCoupons?: true
}
