/*
 * Answers the pages of deals, combo offers and gifts, and lets people join or leave a group. Both
 * kinds of offer share one base record, to which each route adds its own fields. The pages of
 * deals and combos answer an unknown id with an empty list, while the other routes refuse it.
 * Prices come from the same functions that ordering uses, so a day shown here can be found again
 * by its id.
 */
import type * as records from '../../../src/service/api/promotion.ts'
import type * as api from '../../../src/service/MainService.ts'
import { ProductType } from '../../../src/service/model/kinds.ts'
import { type AnswerTo, type Endpoints, refuse, type Whole } from '../../base/endpoint.ts'
import { findTour } from '../tour/catalogue.ts'
import { tourInfo } from '../tour/page.ts'
import { findGift, giftDays, giftLines, giftsOf } from './gifts.ts'
import { groupsOf, joinGroup, leaveGroup, placeOf, standingOf } from './groups.ts'
import { combos, dealPrices, deals, findCombo, findDeal, stockLeft } from './offers.ts'
import type { Offer } from './seed/plan.ts'
import { comboText, dealText } from './texts.ts'
import { everydayPrices, lineAmong, lineRecord, wareOf } from './wares.ts'

/**
 * `price` and `const_price` both hold the product's usual price. A deal's page writes its own
 * `price` over the first and so keeps the second to compare with; a combo's page leaves both as
 * they are.
 */
function offerRecord(offer: Offer): Whole<records.Offer> {
  const { id, package_id, start_time, end_time, isBare } = offer
  const { name, price, assets, lines } = wareOf(offer)
  return {
    id,
    package_id,
    start_time,
    end_time,
    name,
    price,
    const_price: price,
    assets: isBare ? [] : assets,
    lines: lines.map(lineRecord),
  }
}

/**
 * The keys are the values of `cate` that the app sends. Both functions take the same arguments, so
 * the route can call either without knowing which.
 */
const groupSteps = { join: joinGroup, exit: leaveGroup }

export const endpoints: Endpoints = {
  'GET /activity/detail': ({ number, viewer }): AnswerTo<typeof api.groupOrTimeActivityDetail> => {
    // `find` is used instead of `findDeal`, because a missing deal should give an empty page here
    // and not a refusal.
    const deal = deals.find(number('offer_id'))
    if (!deal) return []
    const { activity_type, price, order_end_time = null, join_num = 0 } = deal
    return {
      activity: {
        ...offerRecord(deal),
        activity_type,
        price,
        detail: dealText(deal),
        status: standingOf(deal, viewer),
        over: stockLeft(deal),
        order_end_time,
        join_num,
        group_index: placeOf(deal, viewer)?.index ?? null,
      },
      group: groupsOf(deal, viewer),
    }
  },

  'GET /activity/prices': ({ number }): AnswerTo<typeof api.getGroupSecKillPrice> => {
    const deal = findDeal(number('offer_id'))
    // The line must be one of the deal's own product, and its days are lowered just as they are
    // for the order.
    return dealPrices(deal, lineAmong(wareOf(deal).lines, number('line_id')))
  },

  'POST /activity/join': ({ account, number, text }): AnswerTo<typeof api.promotionGroupControl> => {
    const [, step] = Object.entries(groupSteps).find(([cate]) => cate === text('cate')) ?? refuse('没有这种操作')
    // An `index` of -1 means any group when joining. For leaving it matches no place, as groups
    // count from 1, and is refused.
    step(findDeal(number('ac_id')), number('index'), account)
  },

  'GET /combo/offer/details': ({ number, viewer }): AnswerTo<typeof api.comboOfferDetails> => {
    const combo = combos.find(number('offer_id'))
    if (!combo) return []
    // Only a tour's page carries `product_info`; for other products it is an empty list.
    const { index, discount, type, package_id } = combo
    return {
      activity: { ...offerRecord(combo), index, discount, details: comboText(combo), giveaway: giftsOf(combo) },
      product_info: type === ProductType.tour ? tourInfo(findTour(package_id), viewer) : [],
    }
  },

  'GET /combo/offer/price': ({ number }): AnswerTo<typeof api.comboOfferPrice> =>
    everydayPrices(lineAmong(wareOf(findCombo(number('offer_id'))).lines, number('line_id'))),

  'GET /combo/giveaway/details': ({ number }): AnswerTo<typeof api.getCombinationGiftsDetails> => {
    // The id is the one `giftsOf` makes from the combo and the gift's place in it: the first gift
    // of combo 101 is 1011. A gift whose product went offline isn't found.
    const gift = findGift(number('offer_package_id'))
    return { info: { covers: [gift.image] }, lines: giftLines(gift).map(lineRecord) }
  },

  'GET /combo/giveaway/price': ({ number }): AnswerTo<typeof api.getCombinationGiftsPrice> =>
    giftDays(lineAmong(giftLines(findGift(number('offer_package_id'))), number('line_id'))),
}
