import type { ActivityCard, ComboCard, RedEnvelopeCard } from '../src/service/api/promotion.ts'
import { picture } from './base/picture.ts'
import type { Activity, Combo, RedEnvelope } from './seed/promotions.ts'
import { findTour } from './tour.ts'

const TOUR = 1

export function activityCard({ id, tour, kind, price, heat }: Activity): ActivityCard {
  const product = findTour(tour)
  return {
    id,
    type: TOUR,
    activity_type: kind === 'group' ? 1 : 2,
    image: picture(product.picture, product.cardHeight),
    tags: [...product.tags],
    name: product.title,
    price,
    const_price: product.price ?? 0,
    host: heat,
  }
}

export function comboCard({ id, tour, every, percent, gifts, heat }: Combo): ComboCard {
  const product = findTour(tour)
  return {
    id,
    type: TOUR,
    image: picture(product.picture, product.cardHeight),
    tags: product.tags.map((name) => ({ name })),
    index: every,
    discount: percent,
    giveaway: [...gifts],
    name: product.title,
    price: product.price,
    hot: heat,
  }
}

export function redEnvelopeCard({ id, name, picture: image, joined }: RedEnvelope): RedEnvelopeCard {
  return { id, name, image: picture(image), join_number: joined }
}
