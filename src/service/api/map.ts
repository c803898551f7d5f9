import type { Parameters } from '../connection/BaseService'
import { main } from '../connection/main'
import type { Relevance } from '../model/kinds'
import type { RankingPlace, Tag } from './tour'

/** Mind the keys of all points here: those that end in `_lng` hold the latitude, those in `_lat` the longitude. */
export interface MapLabel {
  name?: string
  /** Its place on the tiles, in WGS-84. */
  hand_lng?: number | string
  hand_lat?: number | string
  /** The higher it is, the further people must zoom in before this appears. */
  hierarchy?: number
  relevance_type?: Relevance
}

export interface MapMarker extends MapLabel {
  id?: number
  map_img?: string
  /** A small picture that takes the place of `map_img` until people have zoomed in further. */
  map_icon?: string
  grade?: number
  /** Where a navigation leads, in BD-09. */
  map_lng?: number | string
  map_lat?: number | string
}

export interface MapGroup {
  name?: string
  list?: MapMarker[] | null
}

/** A destination or a tour, as its marker's `relevance_type` says. */
export interface MapRelevanceItem {
  id?: number
  img?: string
  name?: string
  tags?: Pick<Tag, 'name'>[]
  introduce?: string
  rankings?: RankingPlace[]
}

export type MapQuery = {
  /** 1 everything, 2 what matches `entry`, 3 what matches `filter`. */
  source: 1 | 2 | 3
  entry?: string
  filter?: Parameters
}

/** The points of interest, in groups. */
export const mapListDataV2 = ({ source, entry, filter }: MapQuery) =>
  main.get<MapGroup[] | null>('/map/list_v2', { source, ...(source === 2 && { entry }), ...(source === 3 && filter) })

export const mapInfoData = (parameters: { id: number }) =>
  main.get<MapRelevanceItem[] | null>('/map/relevance', parameters)

/** The names on the map. */
export const mapTextData = () => main.get<MapLabel[] | null>('/map/char_list')
