/*
 * Keeps a record for each item that an account has saved, and lets other features ask about or
 * flip it. Each seed list runs newest first, so it is reversed before ids are counted up from 1:
 * of the first account's 23 tours, 23 gets id 1 and 29 gets id 23. A higher id therefore means
 * saved later within a list. How an item looks is left to the card builders, kept by type in a
 * map.
 */
import type { Favourites } from '../../../src/service/api/favourite.ts'
import type { FavouriteType } from '../../../src/service/model/kinds.ts'
import { ofAccount } from '../../base/belongings.ts'
import type { Call, Whole } from '../../base/endpoint.ts'
import type { Account } from '../../base/people.ts'
import { toggle } from '../../base/toggle.ts'
import { seededFavourites } from './seed/favourites.ts'

interface Favourite {
  id: number
  user_id: number
  type: FavouriteType
  item_id: number
}

/** The favourites of every product, note and guide. */
export const favourites = ofAccount<Favourite>('favourites', () =>
  seededFavourites
    .flatMap(([user_id, type, ids]) => ids.toReversed().map((item_id) => ({ user_id, type, item_id })))
    .map((favourite, place) => ({ ...favourite, id: place + 1 })),
)

type CardOf<Type extends FavouriteType> = (item_id: number, viewer: Account) => Whole<Favourites>[Type] | undefined

export const favouriteCards = new Map<FavouriteType, CardOf<FavouriteType>>()

/** Each product registers how its card in the favourites looks; what is gone or hidden has none. */
export function listFavourites<Type extends FavouriteType>(type: Type, cardOf: CardOf<Type>): void {
  favouriteCards.set(type, cardOf)
}

export function isFavourite(viewer: Account | undefined, type: FavouriteType, item_id: number): boolean {
  // A visitor has no account to look up, so the answer is false without a search.
  return !!viewer && !!favourites.first({ user_id: viewer.id, type, item_id })
}

export const toggleFavourite = (call: Call, type: FavouriteType, item_id: number): boolean =>
  toggle(call, favourites, { user_id: call.account.id, type, item_id })
