import { navigator } from '@/navigation/Navigator'
import type { Way } from '@/navigation/pages'
import { CardKind, PromotionType } from '@/service/model/kinds'
import { readId } from '@/util/json'
import { addMarkup, hasPrice, NOT_QUOTED } from '@/util/money'

/** A product as its page or the favourites hold it, with its kind as `orderType`; or the card that was made of one. */
export type Goods = Readonly<Record<string, unknown>>

/** What lies at the end of a path; nothing where a step is missing. */
const at = (record: unknown, ...path: (string | number)[]) =>
  path.reduce<unknown>((value, key) => Object(value)[key], record)

const textOf = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : '')

const isRide = ({ orderType }: Goods) => orderType === CardKind.transfer || orderType === CardKind.ferry

export const getOrderTitle = (goods: Goods) => textOf(goods.title) || (isRide(goods) ? textOf(goods.name) : '')

export function getOrderCover(goods: Goods): string {
  const ofProduct = isRide(goods)
    ? at(goods.thumbnails, 'w82_h82', 'url')
    : (at(goods.thumbnails, 0, 'url') ?? at(goods.covers, 0))
  return textOf(goods.cover) || textOf(ofProduct)
}

/** `isFinal`: the product's `price`, if it has one, already contains the markup. */
export function getOrderPrice(goods: Goods, { isFinal = false } = {}): number {
  const withMarkup = (price: unknown, markup = goods.markup) => addMarkup(textOf(price), textOf(markup)) ?? NOT_QUOTED
  if (hasPrice(textOf(goods.price))) return isFinal ? withMarkup(goods.price, 0) : withMarkup(goods.price)
  const hasOwnPrices = goods.orderType === CardKind.tour && goods.price_info
  return withMarkup(hasOwnPrices ? at(goods.price_info, 'price') : goods.min_price)
}

const promotedFerry =
  (promotion_type: number) =>
  (id: number): Way => ['/home/new_ship/info', { id, promotion_type }]
const promotedTransfer =
  (promotion_type: number) =>
  (id: number): Way => ['/home/new_transfer/info', { id, promotion_type }]

/** A card doesn't say which promotion its tour is in. */
const UNKNOWN_TYPE = -1

const PAGES: Record<number, (id: number) => Way> = {
  [CardKind.tour]: (id) => ['/packageInfo', id],
  [CardKind.transfer]: (id) => ['/home/transfer/info', id],
  [CardKind.ferry]: (id) => ['/home/ship/info', id],
  [CardKind.comboTour]: (id) => ['/home/combo_package/combo_package_info', { id, type: UNKNOWN_TYPE }],
  [CardKind.activityTour]: (id) => [
    '/home/new_package/group_or_time_package/group_or_time_package_info',
    { id, type: UNKNOWN_TYPE },
  ],
  [CardKind.groupFerry]: promotedFerry(PromotionType.groupBuy),
  [CardKind.flashFerry]: promotedFerry(PromotionType.flashSale),
  [CardKind.comboFerry]: promotedFerry(PromotionType.combo),
  [CardKind.groupTransfer]: promotedTransfer(PromotionType.groupBuy),
  [CardKind.flashTransfer]: promotedTransfer(PromotionType.flashSale),
  [CardKind.comboTransfer]: promotedTransfer(PromotionType.combo),
}

export function jumpToOrderDetailPage(card: Goods): void {
  const way = PAGES[Number(card.type ?? card.orderType)]?.(readId(textOf(card.id)) || 0)
  if (way) void navigator.follow(way)
}
