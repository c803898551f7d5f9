import type { FavouriteType } from '../src/service/kinds.ts'
import type { Account } from './base/people.ts'
import { collection } from './base/store.ts'

interface Favourite {
  id: number
  user_id: number
  type: FavouriteType
  item_id: number
}

/** The favourites of every product, note and guide. */
export const favourites = collection<Favourite>('favourites')

type CardOf = (item_id: number, viewer: Account) => object | undefined

export const favouriteCards = new Map<FavouriteType, CardOf>()

/** A product's file says once how it stands in the list of favourites; what is gone or hidden has no card. */
export function listFavourites(type: FavouriteType, cardOf: CardOf): void {
  favouriteCards.set(type, cardOf)
}

export function isFavourite(visitor: Account | undefined, type: FavouriteType, item_id: number): boolean {
  return !!visitor && !!favourites.first({ user_id: visitor.id, type, item_id })
}

export function toggleFavourite({ id: user_id }: Account, type: FavouriteType, item_id: number): void {
  const favourite = favourites.first({ user_id, type, item_id })
  if (favourite) favourites.remove(favourite)
  else favourites.add({ user_id, type, item_id })
}
