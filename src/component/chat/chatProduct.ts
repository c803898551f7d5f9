import { navigator } from '@/navigation/Navigator'
import { CardKind, PromotionType } from '@/service/model/kinds'
import { readId } from '@/util/json'
import { addMarkup, hasPrice, NOT_QUOTED } from '@/util/money'

/** A product as its page or the favourites hold it, with its kind as `orderType`; or the card that was made of one. */
export type ChatProduct = Readonly<Record<string, unknown>>

/** What lies at the end of a path; nothing where a step is missing. */
const at = (record: unknown, ...path: (string | number)[]) =>
  path.reduce<unknown>((value, key) => Object(value)[key], record)

const textOf = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : '')

const isRide = ({ orderType }: ChatProduct) => orderType === CardKind.transfer || orderType === CardKind.ferry

export const productTitle = (product: ChatProduct) =>
  textOf(product.title) || (isRide(product) ? textOf(product.name) : '')

export function productCover(product: ChatProduct): string {
  const ofProduct = isRide(product)
    ? at(product.thumbnails, 'w82_h82', 'url')
    : (at(product.thumbnails, 0, 'url') ?? at(product.covers, 0))
  return textOf(product.cover) || textOf(ofProduct)
}

/** `isFinal`: the product's `price`, if it has one, already contains the markup. */
export function productPrice(product: ChatProduct, { isFinal = false } = {}): number {
  const withMarkup = (price: unknown, markup = product.markup) => addMarkup(textOf(price), textOf(markup)) ?? NOT_QUOTED
  if (hasPrice(textOf(product.price))) return isFinal ? withMarkup(product.price, 0) : withMarkup(product.price)
  const hasOwnPrices = product.orderType === CardKind.tour && product.price_info
  return withMarkup(hasOwnPrices ? at(product.price_info, 'price') : product.min_price)
}

const openFerryOffer = (promotion_type: number) => (id: number) =>
  navigator.open('/home/new_ship/info', { id, promotion_type })
const openTransferOffer = (promotion_type: number) => (id: number) =>
  navigator.open('/home/new_transfer/info', { id, promotion_type })

/** A card doesn't say which promotion its tour is in. */
const UNKNOWN_TYPE = -1

/** How to open each kind of product. */
const openers: Record<number, (id: number) => Promise<void>> = {
  [CardKind.tour]: (id) => navigator.open('/packageInfo', id),
  [CardKind.transfer]: (id) => navigator.open('/home/transfer/info', id),
  [CardKind.ferry]: (id) => navigator.open('/home/ship/info', id),
  [CardKind.comboTour]: (id) => navigator.open('/home/combo_package/combo_package_info', { id, type: UNKNOWN_TYPE }),
  [CardKind.dealTour]: (id) =>
    navigator.open('/home/new_package/group_or_time_package/group_or_time_package_info', { id, type: UNKNOWN_TYPE }),
  [CardKind.groupFerry]: openFerryOffer(PromotionType.groupBuy),
  [CardKind.flashFerry]: openFerryOffer(PromotionType.flashSale),
  [CardKind.comboFerry]: openFerryOffer(PromotionType.combo),
  [CardKind.groupTransfer]: openTransferOffer(PromotionType.groupBuy),
  [CardKind.flashTransfer]: openTransferOffer(PromotionType.flashSale),
  [CardKind.comboTransfer]: openTransferOffer(PromotionType.combo),
}

export function openChatProduct(card: ChatProduct): void {
  void openers[Number(card.type ?? card.orderType)]?.(readId(textOf(card.id)) || 0)
}
