import { type ComboTerms, DEFAULT_PERCENT } from '@/booking/promotion/comboPrice'
import { comboLabels, labelOfDeal } from '@/component/promotion/promotion'
import type { DatePrice, PaymentStart } from '@/service/api/common'
import type { ChosenGift, Combo, Deal, Gift, Group, PromotedRideOrder } from '@/service/api/promotion'
import * as MainService from '@/service/MainService'
import { PromotionType, ShareType } from '@/service/model/kinds'
import type { ServiceAnswer } from '@/service/model/ServiceAnswer'

type Answer<Data> = Promise<ServiceAnswer<Data>>

/** Group buys, flash sales and combo offers have the same type here. Each of them fills only its own fields. */
export type RideOffer = Deal & Combo

export interface RideOfferDetail {
  activity: RideOffer
  group?: Group[]
}

/** What differs between the promotions in which a ride is sold. */
export interface RidePromotion {
  readonly type: PromotionType
  readonly shareType: ShareType
  /** The largest quantity that people can order. */
  readonly most: number
  readonly textKey: 'detail' | 'details'
  tagsOf(offer: RideOffer): string[]
  termsOf(offer: RideOffer): ComboTerms
  giftsOf(offer: RideOffer): Gift[]
  detail(offer_id: number): Answer<RideOfferDetail | never[] | null>
  days(offer_id: number, line_id: number): Answer<DatePrice[]>
  pay(order: PromotedRideOrder, giveaway: ChosenGift[]): Answer<PaymentStart>
}

const deal = (type: PromotionType): RidePromotion => ({
  type,
  shareType: ShareType.dealRide,
  most: 1,
  textKey: 'detail',
  tagsOf: () => [labelOfDeal(type)],
  termsOf: () => ({}),
  giftsOf: () => [],
  detail: (offer_id) => MainService.getGroupSecKillDetails({ offer_id }),
  days: (offer_id, line_id) => MainService.getGroupSecKillPrice({ offer_id, line_id }),
  pay: (order) => MainService.promotionGroupSecKillPay(order),
})

function termsOf({ index, discount }: RideOffer): ComboTerms {
  const percent = Number(discount ?? DEFAULT_PERCENT)
  return { index: index ?? 0, discount: Number.isNaN(percent) ? DEFAULT_PERCENT : percent }
}

const combo: RidePromotion = {
  type: PromotionType.combo,
  shareType: ShareType.comboRide,
  most: 99,
  textKey: 'details',
  tagsOf: (offer) => comboLabels({ ...termsOf(offer), giveaway: offer.giveaway }),
  termsOf,
  giftsOf: ({ giveaway }) => giveaway ?? [],
  detail: (offer_id) => MainService.comboOfferDetails({ offer_id }),
  days: (offer_id, line_id) => MainService.getCombinationPrice({ offer_id, line_id }),
  pay: (order, giveaway) => MainService.promotionCombinationPay({ ...order, giveaway }),
}

const promotions = [deal(PromotionType.groupBuy), deal(PromotionType.flashSale), combo]

export const findPromotion = (type: number): RidePromotion | undefined =>
  promotions.find((promotion) => promotion.type === type)
