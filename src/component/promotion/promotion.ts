import { navigator } from '@/navigation/Navigator'
import type { ComboCard, DealCard, RedEnvelopeCard } from '@/service/api/promotion'
import { ProductType, PromotionType } from '@/service/model/kinds'
import type { Amount } from '@/util/money'

/** An offer in a list: a group buy or flash sale, a combo offer, or a red envelope to be shared out. */
export type Promotion =
  | { readonly kind: 'deal'; readonly item: DealCard }
  | { readonly kind: 'combo'; readonly item: ComboCard }
  | { readonly kind: 'redEnvelope'; readonly item: RedEnvelopeCard }

const { groupBuy, combo } = PromotionType

export const labelOfDeal = (type: number | undefined) => (type === groupBuy ? '团购' : '秒杀')

/** What a promotion card says. */
export interface PromotionFacts {
  /** What the product includes. */
  readonly tags: readonly (string | undefined)[]
  /** What kind of offer it is. */
  readonly labels: readonly string[]
  readonly heat: number | undefined
  /** Red envelopes have none. */
  readonly price?: { readonly now: Amount; readonly before: number | null }
}

export function readPromotion({ kind, item }: Promotion): PromotionFacts {
  if (kind === 'deal')
    return {
      tags: item.tags ?? [],
      labels: [labelOfDeal(item.activity_type ?? groupBuy)],
      heat: item.host,
      price: { now: item.price, before: everydayPrice(item) },
    }
  if (kind === 'combo')
    return {
      tags: item.tags?.map(({ name }) => name) ?? [],
      labels: comboLabels(item),
      heat: item.hot,
      price: { now: item.price, before: null },
    }
  return { tags: [], labels: ['红包'], heat: item.join_number }
}

function everydayPrice({ const_price, price }: DealCard): number | null {
  return const_price && const_price > Number(price ?? 0) ? const_price : null
}

const NUMERALS = ['零', '一', '二', '三', '四', '五', '六', '七', '八', '九', '十']

/** "第二人8.5折" and "有赠品", as far as they are true. */
export function comboLabels({ index = 0, discount, giveaway }: ComboCard): string[] {
  const percent = Number.parseFloat(String(discount))
  const labels = index > 0 && percent >= 0 ? [`第${NUMERALS[index] ?? index}人${(percent / 10).toFixed(1)}折`] : []
  return giveaway?.length ? [...labels, '有赠品'] : labels
}

/** Opens the page of the offer. For products that this app doesn't know, it does nothing. */
export async function openPromotion({ kind, item }: Promotion): Promise<void> {
  const id = item.id ?? 0
  if (kind === 'redEnvelope') return navigator.open('/home/marketingRedEnvelope', id)
  const promotion = kind === 'combo' ? combo : (item.activity_type ?? groupBuy)
  if (item.type === ProductType.tour && kind === 'combo')
    return navigator.open('/home/combo_package/combo_package_info', { id, type: promotion })
  if (item.type === ProductType.tour)
    return navigator.open('/home/new_package/group_or_time_package/group_or_time_package_info', { id, type: promotion })
  if (item.type === ProductType.transfer)
    return navigator.open('/home/new_transfer/info', { id, promotion_type: promotion })
  if (item.type === ProductType.ferry) return navigator.open('/home/new_ship/info', { id, promotion_type: promotion })
}
