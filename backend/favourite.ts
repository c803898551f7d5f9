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

export function isFavourite(visitor: Account | undefined, type: FavouriteType, item_id: number): boolean {
  return !!visitor && !!favourites.first({ user_id: visitor.id, type, item_id })
}

export function toggleFavourite({ id: user_id }: Account, type: FavouriteType, item_id: number): void {
  const favourite = favourites.first({ user_id, type, item_id })
  if (favourite) favourites.remove(favourite)
  else favourites.add({ user_id, type, item_id })
}
