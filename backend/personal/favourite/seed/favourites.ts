import { FavouriteType } from '../../../../src/service/model/kinds.ts'

/** A ferry that isn't on sale. */
const OFF_LINE_FERRY = 114

/** Who keeps what, the newest first. The first account has more tours than a page holds. */
export const seededFavourites: [user_id: number, type: FavouriteType, ids: number[]][] = [
  [1, FavouriteType.tour, [29, 38, 31, 43, 33, 19, 27, 35, 41, 20, 36, 32, 37, 24, 40, 28, 34, 42, 39, 30, 25, 21, 23]],
  [1, FavouriteType.note, [16, 12, 103, 204, 17, 108]],
  [1, FavouriteType.hotel, [5, 103, 7]],
  [1, FavouriteType.transfer, [9, 14, 25]],
  [1, FavouriteType.ferry, [106, 109, 107, OFF_LINE_FERRY]],
  [1, FavouriteType.guide, [3, 313, 14]],
  [1, FavouriteType.goods, [4, 13, 18]],
  [2, FavouriteType.note, [19, 17, 12, 105, 206]],
  [3, FavouriteType.note, [23, 15, 18, 102]],
  [4, FavouriteType.note, [23, 16, 110]],
  [9, FavouriteType.note, [19, 18, 203]],
]
