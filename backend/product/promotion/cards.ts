import type { ActivityCard, ComboCard } from '../../../src/service/api/promotion.ts'
import type { Whole } from '../../base/endpoint.ts'
import type { Account } from '../../base/people.ts'
import { hasPassed } from '../../base/time.ts'
import { giftsOf } from './gifts.ts'
import { placeOf } from './groups.ts'
import { activities, combos, stockLeft } from './offers.ts'
import type { Activity, Combo, Offer } from './seed/plan.ts'
import { wareOf } from './wares.ts'

export function activityCard(activity: Activity, viewer: Account | undefined): Whole<ActivityCard> {
  const { id, package_id, type, activity_type, price } = activity
  const { name, image, tags, heat, price: const_price } = wareOf(activity)
  const [over_num, is_join] = [stockLeft(activity), placeOf(activity, viewer) ? 1 : 0]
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

const featuredFirst = <One extends Offer>(offers: One[]) =>
  offers.filter(isListed).sort((one, other) => Number(!one.isFeatured) - Number(!other.isFeatured))

export const listedActivities = (viewer: Account | undefined) =>
  featuredFirst(activities.list()).map((activity) => activityCard(activity, viewer))

export const listedCombos = () => featuredFirst(combos.list()).map(comboCard)
