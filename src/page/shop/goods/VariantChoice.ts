import { canCombine, isChosenWhole } from '@/booking/choice/combinations'
import { Reactive } from '@/navigation/Reactive'
import type { Goods, SpecGroup, SpecValue, Variant } from '@/service/api/shop'
import { pictureGroupOf, picturesVariants } from './variantPictures'

/** What the sheet hands to the checkout. */
export interface GoodsChoice {
  readonly info: Goods
  readonly goodsData: Variant
  readonly num: number
}

/** At most one value of each group. Together they name a variant, or none. */
export class VariantChoice extends Reactive {
  quantity = 1
  /** The id of the chosen value, by that of its group. */
  private checkMap: Record<number, number | undefined> = {}

  constructor(private readonly goods: Goods) {
    super()
  }

  /** Those that have values. */
  get groups(): SpecGroup[] {
    return this.goods.format_ids?.filter(({ stats }) => stats?.length) ?? []
  }

  get variant(): Variant | undefined {
    // Goods without options have one.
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

  /** The stock plays no part. */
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
