import type { OwnReview } from '../../../src/service/api/review.ts'
import type * as api from '../../../src/service/MainService.ts'
import { ProductType } from '../../../src/service/model/kinds.ts'
import { type AnswerTo, type Endpoints, refuse, type Whole } from '../../base/endpoint.ts'
import type { Account } from '../../base/people.ts'
import { photo } from '../../base/picture.ts'
import { newestFirst } from '../../base/time.ts'
import { type ReviewedKind, reviewRecord, reviews } from '../../personal/review/index.ts'
import { findHotel } from '../../product/hotel/catalogue.ts'
import { hotelRow } from '../../product/hotel/search.ts'
import { rideCard } from '../../product/ride/products.ts'
import { ferries } from '../../product/ride/seed/ferries.ts'
import { transfers } from '../../product/ride/seed/transfers.ts'
import { findTour, tourCard } from '../../product/tour/catalogue.ts'

type Product = Pick<Whole<OwnReview>, 'package' | 'hotel' | 'price' | 'markup'>

const UNKNOWN: Product = { package: null, hotel: null, price: 0, markup: 0 }

function tourOf(id: number, account: Account): Product {
  const { title, thumbnails, covers, low_price: price, markup } = tourCard(findTour(id), account)
  return { ...UNKNOWN, package: { id, title, thumbnails, covers, price, markup }, price, markup }
}

/** The ride that a review is about, also if it is no longer sold. */
function rideOf(id: number): Product {
  const ride = [...transfers, ...ferries].find((one) => one.id === id)
  if (!ride) return UNKNOWN
  const { name: title, thumbnails, min_price: price, markup } = rideCard(ride)
  return {
    ...UNKNOWN,
    package: { id, title, thumbnails, covers: ride.pictures.map(photo), price, markup },
    price,
    markup,
  }
}

const lists: Partial<Record<number, { kind: ReviewedKind; productOf(id: number, account: Account): Product }>> = {
  [ProductType.tour]: { kind: 'tour', productOf: tourOf },
  [ProductType.transfer]: { kind: 'transfer', productOf: rideOf },
  [ProductType.ferry]: { kind: 'ferry', productOf: rideOf },
  [ProductType.hotel]: {
    kind: 'hotel',
    productOf: (id, account) => ({ ...UNKNOWN, hotel: hotelRow(findHotel(id), [new Date()], account) }),
  },
}

export const endpoints: Endpoints = {
  'GET /mine/comment': ({ account, number, page }): AnswerTo<typeof api.myComment> => {
    const { kind, productOf } = lists[number('type')] ?? refuse('没有这种评价')
    const { id, avatar, nickname } = account
    const author = { id, avatar, nickname }
    return page(newestFirst(reviews.list({ kind, user_id: id })), (review) => ({
      ...reviewRecord(review, account),
      user_info: author,
      user: author,
      go_date: review.go_date,
      line_title: '',
      ...productOf(review.product_id, account),
    }))
  },
}
