import { canCombine, isChosenWhole } from '@/booking/choice/combinations'
import { Reactive } from '@/navigation/Reactive'
import type { Goods, SpecGroup, SpecValue, Variant } from '@/service/api/shop'
import { pictureGroupOf, picturesVariants } from './variantPictures'

/** What people have chosen in the sheet, with which the order form opens. */
export interface GoodsChoice {
  readonly goods: Goods
  readonly variant: Variant
  readonly quantity: number
}

/**
 * What the user has chosen: at most one value of each group, such as a colour and a size. Together they name a variant,
 * or none.
 */
export class VariantChoice extends Reactive {
  quantity = 1
  /** The id of the chosen value, by the id of its group. */
  private checkMap: Record<number, number | undefined> = {}

  constructor(private readonly goods: Goods) {
    super()
  }

  /** The groups that have values to choose from. */
  get groups(): SpecGroup[] {
    return this.goods.format_ids?.filter(({ stats }) => stats?.length) ?? []
  }

  get variant(): Variant | undefined {
    // Goods without groups have a single variant.
    if (!this.groups.length) return this.variants[0]
    return this.variants.find(({ info }) => Object.keys(info ?? {}).length && isChosenWhole(info ?? {}, this.checkMap))
  }

  get isShort(): boolean {
    return !!this.variant && this.quantity > (this.variant.inventory ?? 0)
  }

  get stockText(): string {
    if (!this.variant) return ''
    return this.variant.inventory ? `库存${this.variant.inventory}件` : '缺货'
  }

  get showImage(): string {
    const group = pictureGroupOf(this.goods)
    const pictured = picturesVariants(this.goods)
      ? this.variant
      : group?.stats?.find((value) => this.isChosen(group, value))
    return (pictured ?? this.goods).image ?? ''
  }

  isChosen(group: SpecGroup, value: SpecValue): boolean {
    return this.checkMap[group.id] === value.id
  }

  /** Whether a variant has this value together with those that are chosen in the other groups. It may be sold out. */
  canCheck(group: SpecGroup, value: SpecValue): boolean {
    const onSale = this.variants.map(({ info }) => info ?? {})
    return canCombine(onSale, this.checkMap, group.id, value.id)
  }

  toggle(group: SpecGroup, value: SpecValue): void {
    this.checkMap[group.id] = this.isChosen(group, value) ? undefined : value.id
  }

  private get variants(): Variant[] {
    return Array.isArray(this.goods.format_info) ? this.goods.format_info : []
  }
}
