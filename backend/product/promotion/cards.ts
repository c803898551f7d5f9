/*
 * Builds the cards of the two promotion lists by joining an offer's own terms with the name, image
 * and heat of its product. A list is first filtered to the offers that may show, then sorted with
 * the featured ones in front, and only then mapped to cards. Deals need the viewer, because their
 * cards also tell whether that person is in a group.
 */
import type { ComboCard, DealCard } from '../../../src/service/api/promotion.ts'
import type { Whole } from '../../base/endpoint.ts'
import type { Account } from '../../base/people.ts'
import { hasPassed } from '../../base/time.ts'
import { giftsOf } from './gifts.ts'
import { placeOf } from './groups.ts'
import { combos, deals, stockLeft } from './offers.ts'
import type { Combo, Deal, Offer } from './seed/plan.ts'
import { wareOf } from './wares.ts'

export function dealCard(deal: Deal, viewer: Account | undefined): Whole<DealCard> {
  const { id, package_id, type, activity_type, price } = deal
  const { name, image, tags, heat, price: const_price } = wareOf(deal)
  // Stock is counted anew from the orders that still hold, so a cancelled one gives its unit back.
  // A visitor has no place, which makes `is_join` 0.
  const [over_num, is_join] = [stockLeft(deal), placeOf(deal, viewer) ? 1 : 0]
  return { id, package_id, type, activity_type, image, tags, name, price, const_price, host: heat, over_num, is_join }
}

export function comboCard(combo: Combo): Whole<ComboCard> {
  const { id, package_id, type, index, discount } = combo
  const { name, image, tags, heat, price } = wareOf(combo)
  const giveaway = giftsOf(combo)
  return {
    id,
    package_id,
    type,
    image,
    tags: tags.map((name) => ({ name })),
    index,
    discount,
    giveaway,
    name,
    price,
    hot: heat,
  }
}

/** Whether lists show an offer: it runs or is to come, and its product is on sale. */
export const isListed = (offer: Offer) => !hasPassed(offer.end_time) && wareOf(offer).isOnSale

/**
 * `filter` makes a new array, so sorting leaves the store's order alone. Featured offers count as
 * 0 and others as 1, and equals keep their order.
 */
const featuredFirst = <One extends Offer>(offers: One[]) =>
  offers.filter(isListed).sort((one, other) => Number(!one.isFeatured) - Number(!other.isFeatured))

export const listedDeals = (viewer: Account | undefined) =>
  featuredFirst(deals.list()).map((deal) => dealCard(deal, viewer))

export const listedCombos = () => featuredFirst(combos.list()).map(comboCard)
