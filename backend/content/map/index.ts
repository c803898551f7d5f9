import type { MapLabel, MapMarker, MapRelevanceItem } from '../../../src/service/api/map.ts'
import type * as api from '../../../src/service/MainService.ts'
import { RankedType, Relevance } from '../../../src/service/model/kinds.ts'
import { GpsUtil, type Position } from '../../../src/util/place/gps.ts'
import { type AnswerTo, type Endpoints, refuse, type Whole } from '../../base/endpoint.ts'
import { picture } from '../../base/picture.ts'
import { rankingPlaces } from '../../base/rankings.ts'
import { openAreas } from '../../product/destination/catalogue.ts'
import type { Area } from '../../product/destination/seed/areas.ts'
import { findTour } from '../../product/tour/catalogue.ts'
import { tagsOf } from '../../product/tour/interests.ts'
import type { Tour } from '../../product/tour/seed/tours.ts'
import { picturesOf } from './drawings.ts'
import { kinds, type Name, names, type Spot, spots } from './seed/map.ts'

export { serveDrawings } from './drawings.ts'

const SEARCH = 2
const MAX_FULL_MARKERS = 5
/** At the farthest zoom, the app shows markers up to this level in full, those of the next level small, and no others. */
const WHOLE_FROM_AFAR = 12

const allSpots = Object.values(spots).flat()

/** The position in Baidu's coordinates, approximated until converting it back gives the original. */
function inBd09([latitude, longitude]: Position): Position {
  const closer = ([lat, lng]: Position): Position => {
    const [backLat, backLng] = GpsUtil.bd09ToGps84(lat, lng)
    return [GpsUtil.retain6(lat + latitude - backLat), GpsUtil.retain6(lng + longitude - backLng)]
  }
  return closer(closer([latitude, longitude]))
}

const labelOf = ({ name, at, level }: Name): Whole<MapLabel> => ({
  name,
  hand_lng: at[0],
  hand_lat: at[1],
  hierarchy: level,
  relevance_type: Relevance.none,
})

function relevanceOf({ areas, tours }: Spot): Relevance {
  if (areas) return Relevance.destinations
  return tours ? Relevance.tours : Relevance.none
}

function markerOf(spot: Spot): Whole<MapMarker> {
  const [map_lng, map_lat] = inBd09(spot.at)
  return {
    ...labelOf(spot),
    ...picturesOf(spot),
    id: allSpots.indexOf(spot) + 1,
    relevance_type: relevanceOf(spot),
    grade: spot.grade ?? 0,
    map_lng,
    map_lat,
  }
}

/** Search results show at every zoom: with full markers if few, else with small ones. */
function find(word: string, among: readonly Spot[]): Whole<MapMarker>[] {
  if (!word) return []
  const found = among
    .filter((spot) => relevanceOf(spot) !== Relevance.none)
    .filter(({ name, kind }) => name.includes(word) || kinds[kind].includes(word))
  const highest = found.length <= MAX_FULL_MARKERS ? WHOLE_FROM_AFAR : WHOLE_FROM_AFAR + 1
  return found.map((spot) => ({ ...markerOf(spot), hierarchy: Math.min(spot.level, highest) }))
}

const areaItem = ({ id, name, pictures, tag, country, english, introduce }: Area): Whole<MapRelevanceItem> => ({
  id,
  name,
  img: picture(pictures[0]),
  tags: [tag ?? country, english].map((name) => ({ name })),
  introduce,
  rankings: rankingPlaces(RankedType.destination, id),
})

const tourItem = (tour: Tour): Whole<MapRelevanceItem> => {
  const [name = '', ...rest] = tour.title.split('，')
  return {
    id: tour.id,
    name,
    img: picture(tour.picture),
    tags: tagsOf(tour),
    introduce: rest.join('，'),
    rankings: rankingPlaces(RankedType.tour, tour.id),
  }
}

export const endpoints: Endpoints = {
  'GET /map/list_v2': ({ number, text }): AnswerTo<typeof api.mapListDataV2> => {
    const isSearch = number('source', 1) === SEARCH
    return Object.entries(spots)
      .map(([name, all]) => ({ name, list: isSearch ? find(text('entry').trim(), all) : all.map(markerOf) }))
      .filter(({ list }) => list.length > 0)
  },

  'GET /map/char_list': (): AnswerTo<typeof api.mapTextData> => names.map(labelOf),

  'GET /map/relevance': ({ number }): AnswerTo<typeof api.mapInfoData> => {
    const { areas = [], tours = [] } = allSpots[number('id') - 1] ?? refuse('没有这个地点')
    const open = openAreas()
    return [
      ...areas.flatMap((name) => open.filter((area) => area.name === name)).map(areaItem),
      ...tours.map(findTour).map(tourItem),
    ]
  },
}
