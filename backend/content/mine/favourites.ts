import type { FavouriteRide } from '../../../src/service/api/favourite.ts'
import type * as api from '../../../src/service/MainService.ts'
import { FavouriteType } from '../../../src/service/model/kinds.ts'
import { type AnswerTo, type Endpoints, refuse, type Whole } from '../../base/endpoint.ts'
import { favouriteCards, favourites, listFavourites } from '../../personal/favourite/index.ts'
import { isOpenTo } from '../../personal/profile/privacy.ts'
import { averageScore, reviewsOf } from '../../personal/review/index.ts'
import { hotelRow } from '../../product/hotel/search.ts'
import { hotels } from '../../product/hotel/seed/hotels.ts'
import { rides } from '../../product/ride/catalogue.ts'
import { rideCard } from '../../product/ride/products.ts'
import { tourCard } from '../../product/tour/catalogue.ts'
import { tours } from '../../product/tour/seed/tours.ts'
import { guideCard } from '../note/guides.ts'
import { noteCard } from '../note/notes.ts'
import { guides } from '../note/seed/guides.ts'
import { findNote } from '../note/store.ts'

listFavourites(FavouriteType.tour, (id, viewer) => {
  const tour = tours.find((one) => one.id === id)
  const card = tour && tourCard(tour, viewer)
  const reviews = reviewsOf({ kind: 'tour', product_id: id })
  const rating = { score: averageScore(reviews), comments: reviews.length }
  return card && { ...card, ...rating, min_price: card.low_price, hot_base: card.hot, hot_real: 0 }
})

listFavourites(FavouriteType.note, (id, viewer) => {
  const note = findNote(id, viewer)
  return note && noteCard(note, viewer)
})

listFavourites(FavouriteType.hotel, (id, viewer) => {
  const hotel = hotels.find((one) => one.id === id)
  return hotel && hotelRow(hotel, [new Date()], viewer)
})

listFavourites(FavouriteType.guide, (id) => guides.filter((guide) => guide.id === id).map(guideCard)[0])

/** A product that was taken off sale stays in the list: it may return. */
function favouriteRide(id: number): Whole<FavouriteRide> | undefined {
  const ride = rides.find((one) => one.id === id)
  const card = ride && rideCard(ride)
  return card && { ...card, total_sales: card.month_sales }
}

listFavourites(FavouriteType.transfer, favouriteRide)
listFavourites(FavouriteType.ferry, favouriteRide)

export const endpoints: Endpoints = {
  'GET /mine/favorite': ({ account, number, page }): AnswerTo<typeof api.myLike> => {
    const [type, user_id] = [number('type', FavouriteType.tour), number('user_id', account.id)]
    if (!(type in FavouriteType)) refuse('没有这种收藏')
    const listed = isOpenTo(user_id, 'coll_status', account) ? favourites.list({ user_id, type }).reverse() : []
    return page(listed.flatMap(({ item_id }) => favouriteCards.get(type)?.(item_id, account) ?? []))
  },
}
