import { main } from '../connection/main'
import { type KINDS, PAGE_SIZE, type Paged } from './common'

export interface Ranking {
  id: number
  name?: string
  /** The picture at the top of its page, with its name on it. */
  image?: string
}

/** The rankings of one `RankedType`. */
export interface RankingCategory {
  type?: number
  name?: string
  ranking_list?: Ranking[] | null
}

type Crop = { url?: string }

/** A tour, a transfer, a ferry or a destination, as its `RankedType` says. */
export interface RankedItem {
  [KINDS]?: RankedTour | RankedRide | RankedArea
  type?: number
  object_id?: number
  name?: string
  name_en?: string
  introduce?: string
  area_name?: string
  /** Rides name their crops, the others list them. */
  thumbnails?: (Crop | string)[] | { w99_h129?: Crop; w82_h82?: Crop } | null
  thumbnails_v2?: { w355_h176?: Crop; w88_h75?: Crop } | null
  star_rating?: number
  score?: number
  /** How many reviews it has. */
  comments?: number
  hot?: number
  total_sales?: number
}

type RankedTour = Pick<
  RankedItem,
  'type' | 'object_id' | 'name' | 'area_name' | 'thumbnails' | 'thumbnails_v2' | 'hot' | 'total_sales'
>
type RankedRide = Pick<
  RankedItem,
  'type' | 'object_id' | 'name' | 'area_name' | 'thumbnails' | 'score' | 'comments' | 'total_sales'
>
type RankedArea = Pick<
  RankedItem,
  'type' | 'object_id' | 'name' | 'name_en' | 'introduce' | 'thumbnails' | 'score' | 'star_rating' | 'comments'
>

/** A ranking with the first few of its items. */
export interface RankingGroup {
  id: number
  type?: number
  name?: string
  ranking_info?: RankedItem[] | null
}

export const rankTabList = () => main.get<RankingCategory[]>('/ranking/ranking_list', { limit: 10 })

export const rankList = (parameters: { ranking_id: number; page: number }) =>
  main.get<Paged<RankedItem>>('/ranking/ranking', { ...parameters, page_size: PAGE_SIZE })

export const homeRankList = () => main.get<RankingGroup[]>('/ranking/patch_ranking', { rank_num: 5, info_num: 3 })
