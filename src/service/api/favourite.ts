import { WITH_TOKEN } from '../BaseService'
import { FavouriteType } from '../kinds'
import { main } from '../main'
import { PAGE_SIZE } from './common'

/** Those of another user when `userId` is given. */
export type FavouriteQuery = { type?: FavouriteType; page?: number; userId?: number }

export const myLike = ({ type = FavouriteType.tour, page = 1, userId }: FavouriteQuery = {}) =>
  main.get('/mine/favorite', { type, page, page_size: PAGE_SIZE, user_id: userId }, WITH_TOKEN)
